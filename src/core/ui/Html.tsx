import { Suspense } from 'react'
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import { isDrawable, plainText } from '../values/html'
import { Guard } from './Guard'
import { soon } from './soon'
import { Txt } from './Txt'

const HtmlBody = soon(() => import('./HtmlBody'))

export interface HtmlProps {
  html: string
  /** Of the text that the markup does not style itself. */
  style?: StyleProp<TextStyle>
  /** Pages of others are shown in it. Only where somebody opened the text to read it, never in lists and messages. */
  framed?: boolean
}

/** Markup of the server, drawn with a fixed list of tags and styles. What cannot be drawn is shown as a plain text. */
export const Html = (props: HtmlProps) => {
  const plain = () => <Txt style={props.style}>{plainText(props.html)}</Txt>
  if (!isDrawable(props.html)) return plain()
  return (
    <Guard key={props.html} instead={plain}>
      <Suspense fallback={plain()}>
        <HtmlBody {...props} style={StyleSheet.flatten(props.style)} />
      </Suspense>
    </Guard>
  )
}
