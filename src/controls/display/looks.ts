import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import type { FieldMeta } from '@/core/types'
import { legible } from '@/core/ui/look'
import { plainColor } from '@/core/values'
import type { FieldPlace } from '../field/place'

type Styles = StyleProp<TextStyle>

type Parts = (field: FieldMeta) => Record<string, Styles>

/** The colour of a text was chosen for another control, where it cannot be read in its own box. Large letters need no more. */
const readIn = (box: TextStyle | undefined, text: TextStyle): TextStyle => {
  const ground = plainColor(box?.backgroundColor)
  return ground && typeof text.color === 'string' ? { ...text, color: legible(text.color, ground, 2.95) } : text
}

const compiled = new WeakMap<FieldMeta, Map<Parts, Record<string, TextStyle>>>()

/**
 * The styles of a field's control, laid over each other once. The rows of a list share their fields, so the cells of
 * thousands of rows share these. One field can be drawn in several ways: a text with markup is not drawn as one without.
 */
export const looksOf = <Part extends string>(
  field: FieldMeta,
  parts: (field: FieldMeta) => Record<Part, Styles>,
): Record<Part, TextStyle> => {
  let known = compiled.get(field)
  if (!known) compiled.set(field, (known = new Map()))
  let looks = known.get(parts)
  if (!looks) {
    const flat = Object.entries<Styles>(parts(field)).map(([part, styles]) => [part, StyleSheet.flatten(styles) ?? {}])
    const own: Record<string, TextStyle> = Object.fromEntries(flat)
    if (own.text) own.text = readIn(own.box, own.text)
    looks = StyleSheet.create(own)
    known.set(parts, looks)
  }
  return looks as Record<Part, TextStyle>
}

const shared = new Set(['top', 'left', 'right', 'bottom'])

const heightOf = ({ height, maxHeight }: TextStyle) =>
  typeof height === 'number' ? height : typeof maxHeight === 'number' ? maxHeight : undefined

/** Those that fit into a box, or into the height that the text itself may have. */
export const linesIn = (look: TextStyle, box = look): number | undefined => {
  const height = heightOf(box) ?? heightOf(look)
  if (height === undefined) return undefined
  const line = look.lineHeight ?? (look.fontSize ?? 13) * 1.36
  return Math.max(1, Math.floor((height + 4) / line))
}

/**
 * How many lines a text may take: those that fit into a box of a fixed height. In a list a long text ends after the
 * third, with a line of its own after the fourth; where no press shows the rest, it is all there.
 */
export const linesOf = (
  { place, field, text }: { place: FieldPlace; field: FieldMeta; text: string },
  box: TextStyle,
  look: TextStyle,
): number | undefined => {
  const fitting = linesIn(look, box)
  if (fitting !== undefined) return fitting
  if (place.kind !== 'listRow') return undefined
  if (shared.has(field.side) || field.rowItemCount !== 1) return 3
  // Most texts are short: to watch over their end would cost each row of a long list.
  return text.length < 60 || place.opens?.() === false ? undefined : 4
}

const roomy = new WeakMap<TextStyle, TextStyle>()
/** The same look for a text that may go on in the next line. */
const withoutEnd = (look: TextStyle): TextStyle | undefined => {
  if (heightOf(look) === undefined) return undefined
  let open = roomy.get(look)
  if (!open) {
    open = StyleSheet.create({
      look: { ...look, minHeight: look.height, height: undefined, maxHeight: undefined },
    }).look
    roomy.set(look, open)
  }
  return open
}

/** An amount or a date that is cut short reads as another one: it may go on in the next line, and a long one is written smaller. */
export const wholeAmount = (text: string, look: TextStyle): TextStyle | undefined => {
  // Shorter ones find room everywhere; no amount has more signs than that.
  if (text.length < 7 || text.length > 60 || !/^[-+]?\d[-\d,. :]*\D?$/.test(text)) return undefined
  // A date has places where it can go on.
  if (text.length < 14 || /\d[-:]/.test(text)) return withoutEnd(look)
  const { fontSize = 13 } = look
  const size = Math.max(11, fontSize * 0.7, (fontSize * 13) / text.length)
  return { ...look, fontSize: Math.min(fontSize, size), lineHeight: undefined, height: undefined, maxHeight: undefined }
}
