import type { FieldMeta } from '@/core/types'
import { ownMember } from '@/core/values'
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
  field.type = ownMember(kinds, field.datatype) ?? field.type
  return field
}
