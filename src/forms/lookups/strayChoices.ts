import { type FieldPlace, fieldLabel, fieldPath, readField, writeValues } from '@/controls/field'
import {
  chosenRows,
  chosenValues,
  criteriaOf,
  getComboValue,
  isLookup,
  isMulti,
  meantRow,
  narrowingOf,
  rowsWithValue,
} from '@/controls/input'
import { showToast } from '@/core/dialogs'
import { formSlot } from '@/core/formValues'
import { translateWith } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, idsIn, isBlank, isEmpty, isObject, lower, remembered } from '@/core/values'
import type { RowRef, UndoPoint } from '@/expressions'
import { publishData, publishEditedRow } from '../publish'
import type { FormSession } from '../session'
import { type FieldInRecord, followedByIndicator, placesOf } from './places'

/** The rows of the field's list with this value, as that is narrowed now; nothing when nobody knows. */
const findListed = (id: string, place: FieldPlace, field: FieldMeta): Promise<Dict[] | undefined> =>
  rowsWithValue(place, field, id).catch(() => undefined)

/** Many rows ask the same: that is looked for once. */
const questions = () =>
  remembered(findListed, (id, place, field) => JSON.stringify([fieldPath(field), id, criteriaOf(place, field)]))

/** Takes away what the list does not have, and the old rows of what it has; true when something went, nothing when nobody knows. */
const drop = async (
  { field, place }: FieldInRecord,
  find: typeof findListed,
  undoPoint?: UndoPoint,
): Promise<boolean | undefined> => {
  const value = readField(place, field)
  if (isEmpty(value) || typeof value === 'object') return false
  const ids = isMulti(field) ? idsIn(value) : [String(value)]
  const listed = new Map(await Promise.all(ids.map(async (id) => [id, await find(id, place, field)] as const)))
  const hasNews = [...listed.values()].some(Boolean)
  if (!hasNews) return undefined
  // Something else may have been chosen meanwhile.
  if (readField(place, field) !== value || undoPoint?.isReverted) return false
  const left = chosenRows(place, field).flatMap((choice) => {
    const rows = listed.get(String(choice.id))
    if (!rows) return choice
    const row = meantRow(rows, choice.rowdata)
    return row ? { ...getComboValue(row, field), id: choice.id } : []
  })
  const hasLost = ids.some((id) => listed.get(id)?.length === 0)
  const values = chosenValues(place, field, left)
  if (!hasLost) delete values[place.pathOf(field)]
  const write = () => writeValues(place.record(), values)
  if (undoPoint) undoPoint.during(write)
  else write()
  return hasLost
}

/** Lookups of indicators by what they follow. */
const ofIndicators = formSlot(({ attrLink }) => {
  const after = new Map<string, FieldMeta[]>()
  for (const field of asList<FieldMeta>(attrLink)) {
    if (isEmpty(field.lookupindicatorid)) continue
    for (const path of new Set(followedByIndicator(field))) after.set(path, [...(after.get(path) ?? []), field])
  }
  return after
})

const lookupsAfter = (form: FormSession, source: FieldMeta): FieldMeta[] => {
  const paths = asList<Dict>(source.lookUpRelation).map(({ fieldpath }) => lower(fieldpath))
  // Asked for every field after every script.
  if (!paths.length) return ofIndicators.of(form.config).get(fieldPath(source)) ?? []
  return asList<FieldMeta>(form.config.comboFields).filter(
    (field) => paths.includes(fieldPath(field)) && isLookup(field),
  )
}

export const hasDependentLookups = (form: FormSession, source: FieldMeta) => lookupsAfter(form, source).length > 0

/** What lookups follow, as it was when they were last looked at: by the form or row that has it. */
const followed = new WeakMap<object, Map<string, string>>()
const valuesOf = (form: FormSession, row?: RowRef) => {
  const holder = row?.row ?? form
  const values = followed.get(holder) ?? new Map<string, string>()
  followed.set(holder, values)
  return values
}
const textOf = ({ field, place }: FieldInRecord) => String(readField(place, field) ?? '')

/** Choices that stood as a script gave another value to what they follow, with the value that they had. */
const doubted = new WeakMap<FormSession, (FieldInRecord & { value: unknown })[]>()

/** Choices of which the server has not said whether they still fit. */
const unsure = new WeakMap<FormSession, (FieldInRecord & { value: unknown; undoPoint?: UndoPoint })[]>()

/** Keeps what the lookups follow by now, where nobody has looked yet; `anew`: a record was read. Rows that are edited have their own. */
export const noteFollowed = (form: FormSession, data = form.data, anew = false, edited: RowRef[] = []) => {
  if (anew) doubted.delete(form)
  for (const field of asList<FieldMeta>(form.config.attrLink)) {
    if (!lookupsAfter(form, field).length) continue
    for (const source of placesOf({ config: form.config, data }, field)) {
      const values = valuesOf(form, source.row)
      const isNew = anew && !edited.some(({ row }) => row === source.row?.row)
      if (isNew || !values.has(fieldPath(field))) values.set(fieldPath(field), textOf(source))
    }
  }
}

/** Scripts call for changes, and choices are made again, without another value. */
const isAnother = (form: FormSession, changed: FieldMeta, row?: RowRef, isSeen = true): boolean => {
  const [source] = placesOf(form, changed, row)
  if (!source) return false
  const values = valuesOf(form, source.row)
  const now = textOf(source)
  const before = values.get(fieldPath(changed)) ?? ''
  if (isSeen) values.set(fieldPath(changed), now)
  return now !== before
}

/** In another list the same value can stand for another row: scripts that want to know more of it ask anew. */
const outdate = (choices: FieldInRecord[]) => {
  for (const { field, place } of choices) {
    const choice = readField(place, field, 'combo')
    if (isObject(choice) && !Array.isArray(choice)) choice.isOutdated = true
  }
}

const choicesAfter = (form: FormSession, changed: FieldMeta, row?: RowRef): FieldInRecord[] =>
  lookupsAfter(form, changed).flatMap((field) => placesOf(form, field, row))

export const outdateChoices = (form: FormSession, changed: FieldMeta, row?: RowRef) => {
  if (hasDependentLookups(form, changed) && isAnother(form, changed, row, false))
    outdate(choicesAfter(form, changed, row))
}

/** The same when a script has changed it. What it has not chosen anew by its end is looked for then. */
export const doubtChoices = (form: FormSession, changed: FieldMeta, row?: RowRef) => {
  if (!isAnother(form, changed, row)) return
  const choices = choicesAfter(form, changed, row)
  outdate(choices)
  const now = choices.map((choice) => ({ ...choice, value: readField(choice.place, choice.field) }))
  doubted.set(form, [...(doubted.get(form) ?? []), ...now])
}

/** Whether choices may have to go, for the field itself or for what its script has changed. */
export const mayStray = (form: FormSession, changed: FieldMeta) =>
  hasDependentLookups(form, changed) || doubted.has(form)

const takeDoubted = (form: FormSession): FieldInRecord[] => {
  const choices = doubted.get(form) ?? []
  doubted.delete(form)
  return choices.filter(({ field, place, value }) => readField(place, field) === value)
}

const isSame = (one: FieldInRecord, other: FieldInRecord) =>
  one.field === other.field && one.row?.row === other.row?.row

/** What was chosen within a choice goes with that, unless something else still says which rows it can be. */
const dropWithin = async (form: FormSession, lost: FieldInRecord[], undoPoint?: UndoPoint) => {
  // Those that go here can have others within them.
  for (const { field, row } of lost)
    for (const choice of choicesAfter(form, field, row)) {
      // Some lists always come whole.
      const isNarrowed = !isEmpty(choice.field.filterindicatorid) || !isBlank(narrowingOf(choice.place, choice.field))
      if (!isNarrowed && (await drop(choice, async () => [], undoPoint))) lost.push(choice)
    }
}

/** Looks whether these choices still fit; those that do not go, of which the user is told. Gives those that have lost one. */
const dropStray = async (form: FormSession, all: FieldInRecord[], undoPoint?: UndoPoint): Promise<FieldInRecord[]> => {
  if (!all.length) return []
  const choices = all.filter((choice, at) => all.findIndex((each) => isSame(each, choice)) === at)
  const before = choices.map((choice) => ({ ...choice, value: readField(choice.place, choice.field), undoPoint }))
  const find = questions()
  const haveLost = await Promise.all(choices.map((choice) => drop(choice, find, undoPoint)))
  const lost = choices.filter((_, at) => haveLost[at])
  const unknown = before.filter((_, at) => haveLost[at] === undefined)
  if (unknown.length) unsure.set(form, [...(unsure.get(form) ?? []), ...unknown])
  await dropWithin(form, lost, undoPoint)
  // No script has to follow; and what stays can stand for another row by now.
  if (choices.length && form.isOpen) {
    publishData(form)
    publishEditedRow(form)
  }
  const names = new Set(lost.map(({ field }) => fieldLabel(field)))
  if (names.size) showToast(translateWith('choicesGone', [...names].join(', ')))
  return lost
}

/** What the lookups depend on has another value: choices that their lists do not have any more go. */
export const dropStrayChoices = async (
  form: FormSession,
  changed: FieldMeta,
  row?: RowRef,
  undoPoint?: UndoPoint,
): Promise<FieldInRecord[]> => {
  const own =
    hasDependentLookups(form, changed) && isAnother(form, changed, row) ? choicesAfter(form, changed, row) : []
  return dropStray(form, [...own, ...takeDoubted(form)], undoPoint)
}

/** The same for those that nobody could look for when it was time, as without a network. */
export const dropUnsureChoices = (form: FormSession): Promise<FieldInRecord[]> => {
  const choices = unsure.get(form) ?? []
  unsure.delete(form)
  const isMeant = ({ field, place, value, undoPoint }: (typeof choices)[number]) =>
    !undoPoint?.isReverted && readField(place, field) === value
  return dropStray(form, choices.filter(isMeant))
}
