import { isValidElement, type ReactNode } from 'react'
import { StyleSheet, Text, type TextProps } from 'react-native'
import { FontSize, Fonts } from '../config'
import { useInk } from './ground'
import { inPieces } from './inPieces'
import { fromLeft, palette } from './look'

const face = (fontSize: number, line: number, fontFamily: string, color: string) => ({
  fontSize,
  lineHeight: fontSize * line,
  fontFamily,
  color,
  // In a browser a word wider than its place would push away what stands beside it.
  minWidth: 0,
  ...fromLeft,
})
const kinds = StyleSheet.create({
  title: face(FontSize[22], 1.3, Fonts.nunitoExtraBold, palette.ink),
  heading: face(FontSize[16], 1.35, Fonts.nunitoBold, palette.ink),
  body: face(FontSize[15], 1.4, Fonts.nunito, palette.ink),
  label: face(FontSize[13], 1.4, Fonts.nunitoMedium, palette.soft),
  small: face(FontSize[12], 1.4, Fonts.nunito, palette.faint),
})

const isRecord = (child: unknown) =>
  typeof child === 'object' && child !== null && !Array.isArray(child) && !isValidElement(child)
/** Damaged data can hold a record in the place of a text. It says nothing, and must not take the screen away. */
const withoutRecords = (children: ReactNode): ReactNode => {
  if (isRecord(children)) return null
  return Array.isArray(children) && children.some(isRecord) ? children.filter((child) => !isRecord(child)) : children
}

/** How much larger the phone's setting may make a text: more would be cut, or break in the middle of words. */
const largest = 1.3

/** A text of the app. Texts from templates bring their own style, laid over the kind's. */
export const Txt = ({ kind = 'body', style, children, ...rest }: TextProps & { kind?: keyof typeof kinds }) => (
  <Text maxFontSizeMultiplier={largest} style={[kinds[kind], style, useInk(kinds[kind], style)]} {...rest}>
    {inPieces(withoutRecords(children))}
  </Text>
)
