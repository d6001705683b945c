import type { TextStyle } from 'react-native'
import { dateTypes } from '@/core/fieldTypes'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { isOn, isRowKey, isSameRow, lower, readPath } from '@/core/values'
import { checkDisabled, checkIsShow, givenName, rowMeant } from '@/expressions'
import { type FieldPlace, fieldPath } from './place'
import { lookOf } from './style'

export interface FieldState {
  shown: boolean
  /** The user may change the value. */
  editable: boolean
  /** A script locked it: it is greyed. A form that is only for viewing is not. */
  locked: boolean
  required: boolean
  /** A script wants the focus here. */
  focus: boolean
  /** What a script laid over the control's look. */
  look?: TextStyle
  /** What a script calls the field. */
  name?: string
}

/** Of a field in rows of rows: with the numbers of all its rows, then with fewer of them. */
const pathsInRows = (path: string, { group, index, within }: NonNullable<FieldPlace['row']>): string[] => {
  const steps = [group, index, within]
    .filter((part) => part !== undefined)
    .join('.')
    .split('.')
  const own = path.split('.').slice(steps.filter((step) => !isRowKey(step)).length)
  const paths: string[] = []
  for (let last = steps.length; last >= 0; last = steps.findLastIndex(isRowKey)) {
    steps.splice(last, 1)
    paths.push([...steps, ...own].join('.'))
  }
  return paths
}

const pathOf = (field: FieldMeta) => lower(field.parampath || field.paramrealpath)
const isInRowOfRow = (field: FieldMeta) => pathOf(field).split('.').length > 2

/** What scripts decided about a field, under its path and a suffix: of this row first, then of all rows. */
export const stateEntry = (place: Pick<FieldPlace, 'expression' | 'row'>, field: FieldMeta, suffix: string) => {
  const state = place.expression()
  const path = pathOf(field)
  if (place.row && isInRowOfRow(field)) {
    const entries = pathsInRows(path, place.row).map((each) => readPath(state, each + suffix))
    return entries.find((entry) => entry !== undefined)
  }
  const [group, name] = path.split('.')
  const ofRow = place.row && name ? readPath(state, `${group}.${place.row.index}.${name}${suffix}`) : undefined
  return ofRow ?? readPath(state, path + suffix)
}

/** Whether scripts let the user see the field. */
export const isShown = (place: FieldPlace, field: FieldMeta): boolean =>
  checkIsShow(field, place.expression() ?? {}, place.row && { rowsIndex: place.row.index }) &&
  !(isInRowOfRow(field) && stateEntry(place, field, 'hideShow') === 'hide')

/**
 * Filters change what is shown, no record: they stay live on screens that are only for viewing. But which days a calendar
 * shows is for the calendar to say.
 */
const forViewing = ({ kind }: FieldPlace, { actiontype, isCalendar }: ScreenConfig, { datatype }: FieldMeta) =>
  kind === 'footer' ||
  (kind === 'criteria' ? !!isCalendar && dateTypes.includes(String(datatype)) : actiontype === 'view' || !!isCalendar)

/** Nobody fills the field in here. It may be locked elsewhere, too. */
export const isForViewing = (place: FieldPlace, field: FieldMeta): boolean =>
  forViewing(place, place.config(), field) || place.keeps?.(field) === false

/** A script wants the focus in this column. */
const isWanted = (place: FieldPlace, column?: Dict) => {
  if (column?.focus !== true) return false
  const row = place.kind === 'groupRow' && rowMeant(column)
  return !row || isSameRow(row, place.row?.identity)
}

export const fieldState = (place: FieldPlace, field: FieldMeta): FieldState => {
  const state = place.expression() ?? {}
  const row = place.row && { rowsIndex: place.row.index }
  // A column locked for all rows is so in the row editor; the cells of rows are locked one by one.
  const isCell = place.kind === 'groupRow' || place.kind === 'listRow'
  const locked = !checkDisabled(field, state, row) || (!isCell && stateEntry(place, field, 'disable') === 'disable')
  return {
    shown: isShown(place, field),
    editable: !locked && field.editable !== false && !isForViewing(place, field),
    locked,
    required: isOn(field.isrequired) && String(stateEntry(place, field, 'isrequired')) !== '0',
    focus: isWanted(place, readPath(state, fieldPath(field))),
    look: lookOf(stateEntry(place, field, 'style')?.css),
    name: givenName(place.config(), field),
  }
}

/** A box for text obeys also what a script says of its whole column, unless another has decided about its row. */
export const textState = (place: FieldPlace, field: FieldMeta): FieldState => {
  const state = fieldState(place, field)
  const isLocked = place.kind === 'groupRow' && stateEntry(place, field, 'disable') === 'disable'
  return isLocked ? { ...state, editable: false, locked: true } : state
}
