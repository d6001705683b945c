import { stateEntry } from '@/controls/field'
import type { Dict, FieldMeta } from '@/core/types'
import { copyOfRow, deepCopy, groupsOf, identityOf, readPath, removedFrom, setRemoved, writePath } from '@/core/values'
import { checkDisabled, findRow, followRowState, type RowRef, type UndoPoint } from '@/expressions'
import { recordText } from '../recordText'
import { addRemoved, groupPath, numberedPlace, recordsOf, rowGroupsOf, rowsOf, withRows } from '../rowGroup'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'
import { editedRows } from './layers'

// The row groups of an open form. Rows of a row are there to work with while that one is in the row editor.

/** The row whose part the group is, when that is edited. */
export const refAround = (form: FormSession, group: FieldMeta): RowRef | undefined =>
  editedRows(form).findLast(({ ref }) => groupPath(group).startsWith(`${ref.group}.`))?.ref

/** The record in which the group stands, and its path there. */
const holderOf = (form: FormSession, group: FieldMeta, around: RowRef | undefined): [Dict | undefined, string] =>
  around
    ? [findRow(form.config, form.data, around), groupPath(group).slice(around.group.length + 1)]
    : [form.data, groupPath(group)]

export const groupNow = (form: FormSession, group: FieldMeta, around = refAround(form, group)) =>
  readPath(...holderOf(form, group, around))

export const putGroup = (form: FormSession, group: FieldMeta, rows: unknown, around = refAround(form, group)) => {
  const [holder, path] = holderOf(form, group, around)
  const follow = () => followRowState(form.config, form.data, form.expression)
  follow()
  writePath(holder, path, rows)
  follow()
  form.noteTouched(groupPath(group))
}

/** Scripts have locked the group: rows neither come nor go, and none is opened. A row's own group is locked in that row alone. */
export const isGroupLocked = (form: FormSession, group: FieldMeta): boolean => {
  const around = refAround(form, group)
  if (!around) return !checkDisabled(group, form.expression)
  const row = numberedPlace(form.config, form.data, around)
  return stateEntry({ expression: () => form.expression, row }, group, 'disable') === 'disable'
}

/** What scripts have to know of a row of the group; without one, of the row around the group. */
export const refOf = (
  form: FormSession,
  group: FieldMeta,
  row?: Dict,
  around = refAround(form, group),
): RowRef | undefined =>
  row ? { group: groupPath(group), row: identityOf(row), around, undoPoint: around?.undoPoint } : around

const idOf = ({ id }: Dict) => String(id ?? '')

/** Remembers what the server has given, before scripts work on it. */
export const noteGiven = ({ config, given, target: { is } }: FormSession, record: Dict) => {
  const texts = is === 'new' ? Object.entries(record) : []
  given.texts = Object.fromEntries(texts.map(([name, value]) => [name, recordText(value)]))
  for (const path of rowGroupsOf(config).map(groupPath)) {
    const ids = groupsOf(recordsOf(config, `${path}.`, record), idOf)
    const counts = [...ids].map(([id, rows]): [string, number] => [id, rows.length])
    given.rows.set(path, new Map([...(given.rows.get(path) ?? []), ...counts]))
  }
}

/** Scripts copy rows with all that these have, also into other groups. The server knows only the one that it has given. */
const isCopy = ({ given }: FormSession, path: string, row: DetailRow, others: DetailRow[] = []) => {
  const id = idOf(row)
  const known = given.rows.get(path)?.get(id)
  if (known) return !!id && others.filter((other) => idOf(other) === id).length >= known
  return !id || [...given.rows.values()].some((ids) => ids.has(id))
}

/** Before they are saved: copies get ids of their own, and must not be added twice either. */
export const unmarkCopies = (form: FormSession) => {
  for (const path of rowGroupsOf(form.config).map(groupPath)) {
    for (const row of recordsOf(form.config, `${path}.`, form.data) as DetailRow[])
      if (row.rowstatemobile && isCopy(form, path, row)) delete row.rowstatemobile
  }
}

/**
 * A new record has no rows there: those that it was filled with belong to another. What an update form is filled with is a stored
 * one, also where the server does not tell its id.
 */
const hasStoredRows = ({ isNew, target, config }: FormSession) =>
  !isNew || (target.is === 'unknown' && config.actiontype === 'update')

/** The server has the row, also when it has not told its id yet. */
const isKnown = (form: FormSession, path: string, row: DetailRow, others: DetailRow[]) =>
  hasStoredRows(form) &&
  ((row.rowstatemobile === 'true' && !isCopy(form, path, row, others)) || !!identityOf(row).saved)

/** Takes rows out of their group. Of those that the server knows it is told with the next save. */
export const removeRows = (
  form: FormSession,
  group: FieldMeta,
  gone: DetailRow[],
  around = refAround(form, group),
  undoPoint?: UndoPoint,
) => {
  const path = groupPath(group)
  const now = groupNow(form, group, around)
  const left = rowsOf(now).filter((row) => !gone.includes(row))
  const known: DetailRow[] = gone
    .filter((row) => isKnown(form, path, row, left))
    .map((row) => Object.assign(copyOfRow(row), { rowstate: 'removed', rowspath: path }))
  const row = around && findRow(form.config, form.data, around)
  const remember = (change: (removed: readonly DetailRow[]) => DetailRow[]) => {
    // Rows of a row travel with it, the removed ones too.
    if (row) return setRemoved(row, change(removedFrom(row)))
    // A form that waits for its user after a lost session has the same list.
    const removed = (form.now.deleteRowsArray ??= [])
    removed.splice(0, removed.length, ...change(removed))
  }
  const put = () => putGroup(form, group, withRows(now, left), around)
  if (known.length) remember((removed) => [...removed, ...known])
  if (!undoPoint) return put()
  undoPoint.during(put)
  if (known.length) undoPoint.whenReverted(() => remember((removed) => removed.filter((each) => !known.includes(each))))
}

/** Rows that the server has to take out. */
export const removedRows = ({ config, data, now }: FormSession): DetailRow[] => [
  ...(now.deleteRowsArray ?? []),
  ...rowGroupsOf(config).flatMap((group) => recordsOf(config, `${groupPath(group)}.`, data).flatMap(removedFrom)),
]

/** Without an id there is none to take out, nor is there in a record that has become a new one. */
const toTell = <Row extends Dict>(form: FormSession, rows: readonly Row[]): Row[] =>
  hasStoredRows(form) ? rows.filter((row) => row.rowstatemobile) : []

/** A choice that was changed and changed back gives the same rows again: the server must not delete them. */
const isBack = ({ given }: FormSession, row: Dict, group: unknown) => {
  const again = rowsOf(group).filter((other) => other.rowstate !== 'removed' && idOf(other) === idOf(row))
  return !!idOf(row) && again.length >= (given.rows.get(row.rowspath)?.get(idOf(row)) ?? 1)
}

/** The record for the save, with the removed rows of rows behind the others of their groups. */
export const withRemovedParts = (form: FormSession): Dict => {
  const { config, data } = form
  const whole = deepCopy(data)
  for (const group of rowGroupsOf(config)) {
    const path = groupPath(group)
    for (const row of recordsOf(config, `${path}.`, whole)) {
      for (const part of toTell(form, removedFrom(row))) {
        const own = part.rowspath.slice(path.length + 1)
        if (isBack(form, part, readPath(row, own))) continue
        writePath(row, own, withRows(readPath(row, own), [...rowsOf(readPath(row, own)), part]))
      }
    }
  }
  return whole
}

export const setDeleteRowsValue = (form: FormSession, input: Dict): Dict => {
  for (const row of toTell(form, (form.now.deleteRowsArray ?? []) as DetailRow[]))
    if (!isBack(form, row, readPath(input, row.rowspath!))) addRemoved(input, row.rowspath!, deepCopy(row))
  return input
}

/** The server has been told of them. */
export const forgetRemoved = ({ config, data, now }: FormSession, told: DetailRow[]) => {
  const left = (rows: readonly DetailRow[]) => rows.filter((row) => !told.includes(row))
  now.deleteRowsArray = left(now.deleteRowsArray ?? [])
  for (const group of rowGroupsOf(config)) {
    for (const row of recordsOf(config, `${groupPath(group)}.`, data)) setRemoved(row, left(removedFrom(row)))
  }
}
