import { memo } from 'react'
import { type ControlProps, PlainValue, usePlace } from '../../field'
import { RenderInput } from './RenderInput'

/** A code that is typed in. One that the form makes itself is only shown. */
export const RenderQrBarCode = memo((props: ControlProps) => {
  const { actiontype } = usePlace().config()
  const shownOnly = props.item.rendertype === 'generator' || actiontype === 'view'
  return shownOnly ? <PlainValue {...props} /> : <RenderInput {...props} />
})
