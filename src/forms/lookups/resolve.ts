import { isLookup, isMulti } from '@/controls/input'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { FormHost } from '@/core/hosts'
import { lastName } from '@/core/values'
import { resolveValue } from '@/dataview/lookupDefaults'
import type { RowRef } from '@/expressions'
import { formOf } from '../session'
import { nameValue, rowFinder } from './names'
import { fieldPlaceIn, placesOf } from './places'

/** Finds the row behind the value that a script has given to a lookup field, or wants to know more of. */
export const resolveLookup: FormHost['resolveLookup'] = async (field, rowNumber, record, within) => {
  if (!isLookup(field)) return
  const form = formOf(within?.config ?? globValue.mainConfig ?? {})
  const places = placesOf(form, field, within?.row as RowRef | undefined)
  const own = places.find(({ place }) => place.record() === within?.holder) ?? places[0]
  const place = own?.place ?? fieldPlaceIn(form)
  const name = lastName(field.paramrealpath)
  try {
    if (isMulti(field)) {
      await nameValue({ field, place: { ...place, record: () => record, pathOf: () => name } }, rowFinder())
    } else await resolveValue(place, field, rowNumber, record, name)
  } catch (error) {
    CustomAlert.show({ type: 'alert', messageTitle: 'error', message: (error as Error).message })
  }
}
