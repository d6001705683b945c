import { memo } from 'react'
import { checkHtml } from '@/core/values'
import { type ControlProps, useFieldValue } from '../../field'
import { RenderInput } from '../text/RenderInput'
import { RenderWebView } from './RenderWebView'

/** A formatted text can be written as long as it is plain. One with markup is shown and stays as it is. */
export const RenderTextEditor = memo((props: ControlProps) =>
  checkHtml(useFieldValue(props.item)) ? <RenderWebView {...props} /> : <RenderInput {...props} />,
)
