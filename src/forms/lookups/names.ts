import { type FieldPlace, fieldName, fieldPath, readField, writeValues } from '@/controls/field'
import { criteriaOf, getComboValue, isLookup, isMulti, rowsWithValue } from '@/controls/input'
import { getDefaultValue } from '@/core/display'
import { formSlot } from '@/core/formValues'
import type { ComboValue, Dict, FieldMeta, ScreenConfig } from '@/core/types'
import {
  asList,
  identityOf,
  idsIn,
  isBlank,
  isChoiceOf,
  isEmpty,
  isObject,
  lower,
  type RowIdentity,
} from '@/core/values'
import { findRow, type RowRef } from '@/expressions'
import { recordsOf } from '../rowGroup'
import { type FieldInRecord, type FormContent, placesOf } from './places'

export interface RowFinder {
  /** `isStored`: the record has the id already, and the list need not offer it any more. `null` where nobody could say. */
  (place: FieldPlace, field: FieldMeta, id: string, isStored?: boolean): Promise<Dict | undefined | null>
  /** Some rows could not be asked for: they may be there. */
  hasFailed?: boolean
  /** Fills in the defaults that lack such a row. */
  unfilled?: Fill[]
}
type Fill = (form: FormContent, find: RowFinder) => Promise<void>

/** Keeps a default that could not be asked for: the user can try again. */
export const fillLater = (find: RowFinder, fill: Fill) => {
  find.hasFailed = true
  find.unfilled = [...(find.unfilled ?? []), fill]
}

/** Finds the lookup row behind an id. */
export const rowFinder = (): RowFinder => {
  const found = new Map<string, ReturnType<RowFinder>>()
  const ask = async (place: FieldPlace, field: FieldMeta, id: string, isStored: boolean) => {
    const given = asList<Dict>(field.lookupdata).filter((row) => String(row[lower(field.valuefield)]) === id)
    if (given.length === 1) return given[0]
    const rows = await rowsWithValue(place, field, id, { isStored }).catch(() => undefined)
    if (!rows) find.hasFailed = true
    return rows ? rows[0] : null
  }
  const find: RowFinder = (place, field, id, isStored = true) => {
    const { lookupmetadataid, lookupindicatorid, filterindicatorid, valuefield } = field
    const list = [lookupmetadataid, lookupindicatorid, filterindicatorid, valuefield]
    const question = JSON.stringify([list, id, criteriaOf(place, field)])
    const key = `${isStored} ${question}`
    const askNow = () => ask(place, field, id, isStored)
    // What the list offers is also known for who has stored it.
    const offered = isStored && found.get(`false ${question}`)
    if (!found.has(key)) found.set(key, offered ? offered.then((row) => row ?? askNow()) : askNow())
    return found.get(key)!
  }
  return find
}

/** A choice that was not made here but found for an id also has its members under the names of the lookup list. */
const found = (row: Dict, field: FieldMeta, id: string): ComboValue => ({
  ...getComboValue(row, field),
  id,
  [lower(field.displayfield)]: row[lower(field.displayfield)],
  [lower(field.valuefield)]: id,
})

/** Each can be a question to the server. More than these nobody has chosen, and they stay ids. */
const mostAsked = 200

/** Lists of rows show the name of what a row has chosen under the lookup's own column, unless that is a field of the group. */
const nameColumn = (field: FieldMeta, isOwnField: (name: string) => boolean) => {
  const column = lower(field.displayfield)
  return column && !isOwnField(column) ? column : undefined
}

/**
 * What each row had chosen when it came, by field. As long as it has had nothing else, what stands in the name's column is the
 * row's own.
 */
const firstChoices = new WeakMap<RowIdentity, Dict<string | undefined>>()
const noteChoice = (row: Dict, name: string, value: unknown) => {
  const identity = identityOf(row)
  firstChoices.set(identity, { [name]: String(value), ...firstChoices.get(identity) })
}

/** Scripts fill rows with what a server gives: there, 0 is a choice if its list has one. */
const isChosen = (value: unknown) => !isEmpty(value) || value === 0

/**
 * Finds what a lookup field's value stands for and puts it beside the value, which stays as it is. Gives what shows it under
 * the name's column, when others that have the same one are found, too.
 */
export const nameValue = async (
  { field, place }: FieldInRecord,
  find: RowFinder,
  isOwnField: (name: string) => boolean = () => true,
): Promise<(() => void) | undefined> => {
  if (!isLookup(field)) return
  const value = readField(place, field)
  const path = place.pathOf(field)
  if (!isChosen(value)) {
    if (place.row) noteChoice(place.record(), path, '')
    return
  }
  if (isObject(value) && !Array.isArray(value)) {
    // Some commands answer with the chosen row in the place of its id.
    const id = String(value.id ?? value[lower(field.valuefield)] ?? '')
    writeValues(place.record(), { [`${path}combo`]: value, [path]: id })
    if (place.row) noteChoice(place.record(), path, id)
    return
  }
  if (place.row) noteChoice(place.record(), path, value)
  const ids = isMulti(field) ? idsIn(value) : [String(value)]
  const kept = readField(place, field, 'combo')
  const named = (isMulti(field) ? asList<ComboValue>(kept) : [kept]).filter((choice) => !isEmpty(choice?.name))
  const held = new Map(named.map((choice) => [String(choice.id), choice]))
  if (ids.every((id) => held.has(id))) return
  const choices = await Promise.all(
    ids.map(async (id, at) => {
      const row = held.has(id) || at >= mostAsked ? undefined : await find(place, field, id)
      return row ? found(row, field, id) : (held.get(id) ?? { id })
    }),
  )
  // The user, or a script, may have chosen something else meanwhile.
  if (readField(place, field) !== value) return
  if (choices.every(({ name }) => isEmpty(name))) {
    if (!isEmpty(kept) && !isChoiceOf(kept, value)) writeValues(place.record(), { [`${path}combo`]: '' })
    return
  }
  const chosen = { [`${path}combo`]: isMulti(field) ? choices : choices[0] }
  writeValues(place.record(), value === 0 ? { [path]: '0', ...chosen } : chosen)
  const column = place.row && nameColumn(field, isOwnField)
  if (!column) return
  return () => {
    place.record()[column] ??= choices[0].name
  }
}

/** The default of a lookup field stands for a row, and counts only when its list offers that. */
export const defaultChoice = async (field: FieldMeta, place: FieldPlace, find: RowFinder) => {
  const value = getDefaultValue(field.defaultvalue)
  const row = isBlank(value) ? undefined : await find(place, field, String(value), false)
  if (row === null) fillLater(find, (form, find) => fillLookup(field, form, find))
  return row ? String(value) : undefined
}

/** Fills fields in. A default whose list follows other fields comes after these: it has to fit what they have by then. */
export const fillInOrder = async <Field extends FieldMeta>(
  fields: Field[],
  /** The paths of the fields that its list follows. */
  followed: (field: Field) => string[],
  fill: (field: Field) => Promise<void>,
) => {
  const isLater = (field: Field) => !isBlank(field.defaultvalue) && followed(field).length > 0
  await Promise.all(fields.filter((field) => !isLater(field)).map(fill))
  // Only who follows one of these waits for it: a form with many of them would open late.
  const filled = new Map<string, Promise<void>>()
  for (const field of fields.filter(isLater)) {
    const before = followed(field).map((path) => filled.get(path))
    filled.set(
      fieldPath(field),
      Promise.all(before).then(() => fill(field)),
    )
  }
  await Promise.all(filled.values())
}

/** Fills it in where the form or its rows have no choice. */
export const fillLookup = async (field: FieldMeta, form: FormContent, find = rowFinder()) => {
  const fill = async ({ place }: FieldInRecord) => {
    const isWanted = () => isBlank(readField(place, field))
    const value = isWanted() ? await defaultChoice(field, place, find) : undefined
    if (value && isWanted()) writeValues(place.record(), { [place.pathOf(field)]: value })
  }
  await Promise.all(placesOf(form, field).map(fill))
}

/** Where servers write numbers, 0 is a choice like others. Once a form is open it stands for none: scripts say so. */
export const readZeros = (config: ScreenConfig, data: Dict) => {
  for (const field of asList<FieldMeta>(config.attrLink).filter(({ lookuptype }) => !isEmpty(lookuptype))) {
    const name = fieldName(field)
    for (const record of recordsOf(config, fieldPath(field), data)) if (record[name] === 0) record[name] = '0'
  }
}

/** One for each form: what was not found once is not looked for after every change. */
const finder = formSlot(() => ({ find: rowFinder() }))
/** For a user who tries again. */
export const findAnew = (config: ScreenConfig) => {
  finder.of(config).find = rowFinder()
  return finder.of(config).find
}

const groupOfField = (field: FieldMeta) => fieldPath(field).split('.').slice(0, -1).join('.')

/** The same for each lookup field. */
const nameColumns = formSlot(({ attrLink, comboFields }) => {
  const paths = new Set(asList<FieldMeta>(attrLink).map(fieldPath))
  return asList<FieldMeta>(comboFields).flatMap((field) => {
    const group = groupOfField(field)
    const column = group && nameColumn(field, (name) => paths.has(`${group}.${name}`))
    return column ? { path: `${group}.${column}`, column, name: fieldName(field) } : []
  })
})

/** Tells such names, which come when their list has answered, from what is in the record. */
export const namesShownIn = (config: ScreenConfig, data: Dict) => {
  const shown = new Map<unknown, Set<string>>()
  for (const { path, column } of nameColumns.of(config))
    for (const row of recordsOf(config, path, data)) shown.set(row, (shown.get(row) ?? new Set()).add(column))
  return (row: unknown, name: string) => !!shown.get(row)?.has(name)
}

/** Such names go with rows that are sent whole. By then these can have chosen something else. */
export const renewNames = (config: ScreenConfig, data: Dict) => {
  const found = new Map<Dict, Dict<{ names: string[]; isNews: boolean }>>()
  for (const { path, column, name } of nameColumns.of(config)) {
    for (const row of recordsOf(config, path, data)) {
      const choice = row[`${name}combo`]
      if (row[column] === undefined || choice === undefined) continue
      const ofRow = found.get(row) ?? {}
      found.set(row, ofRow)
      const { names = [], isNews = false } = ofRow[column] ?? {}
      const first = firstChoices.get(identityOf(row))
      const isOther = first?.[name] !== String(row[name])
      if (isOther) firstChoices.set(identityOf(row), { ...first, [name]: undefined })
      ofRow[column] = { names: [...names, [choice].flat()[0]?.name ?? ''], isNews: isNews || isOther }
    }
  }
  // Several choices of a row can have their names under the same column: it shows one of them.
  for (const [row, ofRow] of found) {
    for (const [column, { names, isNews }] of Object.entries(ofRow))
      if ((isNews || isEmpty(row[column])) && !names.includes(row[column])) row[column] = names[0]
  }
}

/** A field of the rows that are parts of this one. */
const isInParts = (field: FieldMeta, { group }: RowRef) => groupOfField(field).startsWith(`${group}.`)

/** Radio buttons of indicators show all their choices, but in the list of rows they need a name like others. */
const fieldsWithNames = ({ comboFields, radioFields }: ScreenConfig): FieldMeta[] => [
  ...asList<FieldMeta>(comboFields),
  ...asList<FieldMeta>(radioFields).filter((field) => groupOfField(field) !== ''),
]

const nameFields = async (fields: FieldMeta[], form: FormContent, find: RowFinder, edited: RowRef[] = []) => {
  const paths = new Set(asList<FieldMeta>(form.config.attrLink).map(fieldPath))
  const work = fields.flatMap((field) => {
    const group = groupOfField(field)
    const rows = [undefined, ...edited.filter((row) => isInParts(field, row))]
    return rows
      .flatMap((row) => placesOf(form, field, row))
      .map((each) => nameValue(each, find, (name) => paths.has(`${group}.${name}`)))
  })
  // The first field has it, whichever was answered first.
  for (const show of await Promise.all(work)) show?.()
}

/**
 * Scripts fill rows with ids, also parts of rows that are edited. Finds what these stand for; true when there is something new.
 * Where nobody could say, the user can try again.
 */
export const nameFilledRows = async (
  form: FormContent & { isNameless?: boolean },
  edited: RowRef[] = [],
  find = finder.of(form.config).find,
): Promise<boolean> => {
  const { config, data } = form
  const inRows = fieldsWithNames(config).filter((field) => fieldPath(field).includes('.'))
  const nameless = () =>
    inRows.flatMap((field) => {
      const name = fieldName(field)
      const path = fieldPath(field)
      const around = edited.filter((row) => isInParts(field, row))
      const records = [
        ...recordsOf(config, path, data),
        ...around.flatMap((row) => recordsOf(config, path, findRow(config, data, row) ?? {}, row.group)),
      ]
      return records.filter((record) => isChosen(record[name]) && !isChoiceOf(record[`${name}combo`], record[name]))
    }).length
  const before = nameless()
  if (!before) return false
  await nameFields(inRows, form, find, edited)
  const left = nameless()
  const isIncomplete = !form.isNameless && !!find.hasFailed && left > 0
  if (isIncomplete) form.isNameless = true
  return isIncomplete || left < before
}

/**
 * Completes the lookup fields that hold only an id, as after loading: scripts and screens want the row behind it. What can
 * not be found stays an id.
 */
export const comboValueUpdate = (config: ScreenConfig, data: Dict, find = rowFinder()): Promise<void> =>
  nameFields(fieldsWithNames(config), { config, data }, find)
