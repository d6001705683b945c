import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import type { FieldMeta } from '@/core/types'
import type { FieldPlace } from '../field/place'

type Styles = StyleProp<TextStyle>

const compiled = new WeakMap<FieldMeta, Record<string, TextStyle>>()

/**
 * The styles of a field's control, laid over each other once. The rows of a list share their fields, so the cells of
 * thousands of rows share these.
 */
export const looksOf = <Part extends string>(
  field: FieldMeta,
  parts: (field: FieldMeta) => Record<Part, Styles>,
): Record<Part, TextStyle> => {
  let looks = compiled.get(field)
  if (!looks) {
    const flat = Object.entries<Styles>(parts(field)).map(([part, styles]) => [part, StyleSheet.flatten(styles) ?? {}])
    looks = StyleSheet.create(Object.fromEntries(flat)) as Record<string, TextStyle>
    compiled.set(field, looks)
  }
  return looks as Record<Part, TextStyle>
}

const shared = new Set(['top', 'left', 'right', 'bottom'])

/**
 * How many lines a text may take: those that fit into a box of a fixed height. In a list, a long text that shares its
 * line with others ends after the third.
 */
export const linesOf = (
  { place, field }: { place: FieldPlace; field: FieldMeta },
  box: TextStyle,
  text: TextStyle,
): number | undefined => {
  const height = box.height ?? box.maxHeight ?? text.height ?? text.maxHeight
  if (typeof height !== 'number') {
    return place.kind === 'listRow' && (shared.has(field.side) || field.rowItemCount !== 1) ? 3 : undefined
  }
  const line = text.lineHeight ?? (text.fontSize ?? 13) * 1.36
  return Math.max(1, Math.floor((height + 4) / line))
}
