import { Keyboard } from 'react-native'
import { type FieldPlace, fieldTestID, focusField } from '@/controls/field'
import type { FieldMeta } from '@/core/types'

/**
 * The place, with a keyboard whose "next" leads from one text box to the following. After the last one `finish` runs;
 * without it the keyboard goes.
 */
export const withNext = (place: FieldPlace, fields: FieldMeta[], finish: () => void = Keyboard.dismiss): FieldPlace =>
  // A row's place tells each time which number the row has.
  Object.assign(Object.create(place), {
    next: (field: FieldMeta) => {
      const at = fields.findIndex(({ paramrealpath }) => paramrealpath === field.paramrealpath)
      if (!fields.slice(at + 1).some((following) => focusField(fieldTestID(place, following)))) finish()
    },
  })
