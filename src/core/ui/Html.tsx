import { lazy, Suspense } from 'react'
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import { plainText } from '../values/html'
import { Txt } from './Txt'

const HtmlBody = lazy(() => import('./HtmlBody'))

export interface HtmlProps {
  html: string
  /** Of the text that the markup does not style itself. */
  style?: StyleProp<TextStyle>
}

/** Markup of the server, drawn with a fixed list of tags: no scripts, and foreign pages in frames that reach nothing. */
export const Html = (props: HtmlProps) => (
  <Suspense fallback={<Txt style={props.style}>{plainText(props.html)}</Txt>}>
    <HtmlBody {...props} style={StyleSheet.flatten(props.style)} />
  </Suspense>
)
