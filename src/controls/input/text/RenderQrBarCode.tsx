import { memo } from 'react'
import { type ControlProps, PlainValue } from '../../field'
import { RenderInput } from './RenderInput'

/** A code that is typed in. One that the form makes itself is only shown. */
export const RenderQrBarCode = memo((props: ControlProps) =>
  props.item.rendertype === 'generator' ? <PlainValue {...props} /> : <RenderInput {...props} />,
)
