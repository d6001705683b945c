import { setFieldValue } from '@/core/display'
import { flagTypes, openLookups, pickerLookups } from '@/core/fieldTypes'
import { translate } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { isEmpty, isNo, isYes, lower, ownMember } from '@/core/values'
import { ownField } from '../../field/ownField'
import { type FieldPlace, fieldName, readField, recordPlace } from '../../field/place'

const lookups = [...pickerLookups, ...openLookups, 'radio']

const withTextType = (own: FieldMeta, { texttype }: FieldMeta) =>
  texttype && !own.texttype ? { ...own, texttype } : own

/** What a chosen row is called, where the record holds the row in place of its id. */
const nameOf = (chosen: Dict, field: FieldMeta): unknown =>
  ownMember(chosen.rowdata ?? {}, lower(field.displayfield)) ?? chosen.name ?? ''

/** A switch or tick box that a template shows as a text. */
const isFlag = ({ datatype, lookuptype }: FieldMeta, value: unknown) =>
  flagTypes.includes(datatype ?? '') && isEmpty(lookuptype) && (isYes(value) || isNo(value))

/** More than a screen holds. A list draws many rows, and each of them in full. */
const longestInRow = 10_000
const cut = (raw: unknown, { kind }: FieldPlace) =>
  typeof raw === 'string' && kind === 'listRow' ? raw.slice(0, longestInRow) : raw

/** The text that a field shows, before any translation; `valueField` names a member of the field that holds it. */
export const shownText = (place: FieldPlace, field: FieldMeta, valueField = 'paramrealpath'): string => {
  const path = place.pathOf(field)
  const raw = valueField === 'paramrealpath' ? readField(place, field) : (field as Dict)[valueField.toLowerCase()]
  const own = withTextType(ownField(field, place), field)
  const named = path === own.paramrealpath ? own : { ...own, paramrealpath: path }
  if (isFlag(own, raw)) return translate(isYes(raw) ? 'yes' : 'no')
  // What a script has counted reads as what the server sends.
  const value = raw === 0 ? '0' : cut(raw, place)
  const shown = setFieldValue(value, named, place.record(), lookups.includes(field.lookuptype ?? ''), field)
  const text = typeof shown === 'object' && shown !== null ? nameOf(shown, field) : shown
  return String((isEmpty(text) ? field.defaultdata : text) ?? '')
}

/** The same for a row that is told of elsewhere, such as in a card about it. */
export const textInRow = (row: Dict, field: FieldMeta): string =>
  shownText(recordPlace(row, { kind: 'listRow', pathOf: fieldName }), field)
