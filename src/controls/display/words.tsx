import type { ReactNode } from 'react'
import { type StyleProp, Text, type TextStyle } from 'react-native'
import { translate } from '@/core/language'
import { fromLeft, inPieces, useInk } from '@/core/ui'
import { checkTypeAndTranslate } from '@/core/values'
import { linesOf, wholeAmount } from './looks'
import { richText } from './richText'
import type { TextParts } from './text/parts'

export const translated = (text: unknown) => String(checkTypeAndTranslate(text ?? '', translate))

/** Templates give exact sizes: these texts do not follow the device's text size. */
export const words = (text: ReactNode, style: StyleProp<TextStyle>, lines?: number) => (
  <Text allowFontScaling={false} numberOfLines={lines} style={[fromLeft, style]}>
    {inPieces(text)}
  </Text>
)

/** The same where the text's colour was not chosen for its ground. */
export const Words = ({ text, style, lines }: { text: ReactNode; style: StyleProp<TextStyle>; lines?: number }) =>
  words(text, [style, useInk(style)], lines)

/** A text of a slot, in the room that this has for it: its box, and the look of the text. */
export const wordsIn = (
  parts: TextParts,
  text: string,
  box: TextStyle,
  look: TextStyle,
  over?: StyleProp<TextStyle>,
) => {
  const whole = wholeAmount(text, look)
  const style = over ? [whole ?? look, over] : (whole ?? look)
  return words(parts.isRich ? richText(text) : text, style, whole ? undefined : linesOf(parts, box, look))
}
