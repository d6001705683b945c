import type { FieldMeta } from '@/core/types'
import { setCharAt } from '@/core/values'
import type { Look } from './template'

const numbered = new Set(
  ['margin', 'padding']
    .flatMap((name) => ['', 'Top', 'Bottom', 'Left', 'Right', 'Horizontal', 'Vertical'].map((side) => name + side))
    .concat('fontSize', 'top', 'left', 'right', 'bottom'),
)
export const isNumberValueStyle = (key: string) => numbered.has(key)

export const boxShadow = (): Look => ({
  shadowColor: '#000',
  shadowOffset: { width: 0, height: 2 },
  shadowOpacity: 0.25,
  shadowRadius: 3.84,
  elevation: 5,
})

/** Turns "font-size:12;color:red" into the members of a record text: `fontSize:"12",color:red`. */
export const cssConvertor = (css: string) =>
  css
    .split(';')
    .map((piece) => {
      const letter = piece.indexOf('-') + 1
      return letter > 0 ? setCharAt(piece, letter, (piece[letter] ?? '').toUpperCase()) : piece
    })
    .join(',')

const kinds: Record<string, string> = {
  string: 'text',
  description_auto: 'text',
  long: 'input',
  button: 'button',
  group: 'list',
  file: 'image',
  text_editor: 'textEditor',
}
/** Tells a field by its data type which view it gets. */
export const getFieldTypes = (field: FieldMeta): FieldMeta => {
  field.type = kinds[field.datatype ?? ''] ?? field.type
  return field
}
