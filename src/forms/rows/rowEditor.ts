import { endTyping, type FieldPlace, writeValues } from '@/controls/field'
import { unreadIn } from '@/controls/input'
import { showToast } from '@/core/dialogs'
import { translate } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import {
  asList,
  copyOfRow,
  identityOf,
  isBlank,
  isEmpty,
  isObject,
  isOn,
  isSameRow,
  lastName,
  newRow,
  placeOfRow,
  readPath,
} from '@/core/values'
import { findIndex, findRow, type RowRef, UndoPoint } from '@/expressions'
import { getRowItems } from '@/themes'
import { ChangeEventInput, runChange } from '../change'
import { rowsChanged, runFormHandler, workOutRow } from '../handlers'
import { isLackingRow } from '../missing'
import { publishData } from '../publish'
import { recordText, valueNameOf } from '../recordText'
import { appended, groupPath, replaced, rowAt, rowGroupAt, rowsOf, tidyRows } from '../rowGroup'
import { RunningWork } from '../running'
import { type FormSession, forEachForm, formOf } from '../session'
import { transfersOf } from '../transfers'
import type { DetailRow } from '../types'
import { closeLayer, type EditedRow, editedRow, editedRows, editRows, notePartChanged } from './layers'
import { groupNow, isGroupLocked, putGroup, refAround, refOf, removeRows } from './openGroups'

let lastId = 0

const start = (form: FormSession, group: FieldMeta, record: DetailRow, base?: DetailRow) => {
  const around = refAround(form, group)
  const ref = { group: groupPath(group), row: identityOf(record), draft: { record, isNew: !base }, around }
  const row: EditedRow = {
    id: ++lastId,
    group,
    isNew: !base,
    ref: { ...ref, undoPoint: new UndoPoint(form.config, around) },
    base: copyOfRow(base ?? record),
    opened: recordText(record),
    sentBefore: transfersOf(form).last,
    outdated: [],
    work: new RunningWork(),
  }
  if (around) around.part = row.ref
  const below = editedRows(form)
  editRows(form, [...below.slice(0, below.findIndex(({ ref }) => ref === around) + 1), row])
  if (!isOn(form.config.jsonConfig?.runLoadExpression)) return
  const workOut = async () => {
    await workOutRow(form, row.ref)
    // What the form fills in by itself is nothing that the user could lose.
    if (!row.isTouched) row.opened = recordText(record)
  }
  void row.work.track(() => form.inTurn(workOut))
}

/** A new row, whose fields are all empty. */
export const openNewRow = (form: FormSession, group: FieldMeta) => {
  const index = rowsOf(groupNow(form, group)).length
  // What scripts had decided about a row that was given up does not concern this one.
  const state = form.expression?.[groupPath(group)]
  if (isObject(state)) delete state[index]
  const fields = getRowItems(group, asList<FieldMeta>(form.config.showFields))
  const names = fields.map(({ paramrealpath }) => lastName(paramrealpath))
  start(form, group, newRow({ ...Object.fromEntries(names.map((name) => [name, ''])), rowsIndex: index }))
}

const openRecord = (form: FormSession, group: FieldMeta, row: DetailRow) => start(form, group, copyOfRow(row), row)

export const openRow = (form: FormSession, group: FieldMeta, index: number) => {
  const row = rowAt(groupNow(form, group), index)
  if (row) openRecord(form, group, row)
}

/** A press on a row of the form: what a script has defined for it, else the row is opened. */
export const selectDataViewItemProcess = async (
  form: FormSession,
  pressed: DetailRow,
  group?: FieldMeta | null,
): Promise<void> => {
  const { expression } = form
  if (!group || !expression) return
  const path = groupPath(group)
  if (readPath(expression, `${path}drilldisable`)) return
  const row = ownRow(form, group, pressed)
  const handler = readPath(expression, `${path}function`) ?? readPath(expression, `${path}.buttonfunction`)
  form.now.selectDataViewItemValue = row
  if (typeof handler === 'function') {
    await form.inTurn(() => runFormHandler(form, handler, refOf(form, group, row)))
  } else if (!isGroupLocked(form, group)) openRecord(form, group, row)
}

/** The group's own row for one that a list shows, which may be a copy of it. */
export const ownRow = (form: FormSession, group: FieldMeta, shown: DetailRow): DetailRow => {
  const rows = groupNow(form, group)
  return rowAt(rows, placeOfRow(rows, identityOf(shown))) ?? rowAt(rows, shown.rowsIndex!) ?? shown
}

/** The user has changed the row: at once in its record, wherever that is by now; then come its scripts. */
export const changeRow = (form: FormSession, row: EditedRow, field: FieldMeta, values: Dict): Promise<void> => {
  const { ref, work } = row
  const record = ref.undoPoint.isReverted ? undefined : findRow(form.config, form.data, ref)
  if (!record) return Promise.resolve()
  row.isTouched = true
  writeValues(record, values)
  const change = work.track(() => ChangeEventInput(form, field, ref))
  // A file has come after the row had been taken over.
  if (ref.draft.isCommitted) void form.inTurn(() => afterCommit(form, row))
  return change
}

const hasValue = ([name, value]: [string, unknown]) =>
  name !== 'rowsIndex' && !(typeof value === 'object' ? isBlank(value) : isEmpty(value))
const isEmptyRow = (record: Dict) => !Object.entries(record).some(hasValue)

/** What is in the row is what the form gives to each, and its user has not opened it again. */
const isUntouched = (form: FormSession, { opened, isTouched, ref }: EditedRow, record: Dict) =>
  !isTouched &&
  recordText(record) === opened &&
  !editedRows(form).some((each) => isSameRow(each.ref.row, ref.row)) &&
  !Object.keys(record).some((name) => form.values.journal.typedAt(identityOf(record), name))

/**
 * After the last typed row, a new one is left over. Whoever has opened one, or has touched it, may want it, and has to hear what
 * it lacks. So does who has gone on to another: totals can have counted both by then. Nor does it go where its scripts have given
 * rows in which the user has typed since: these would go with it.
 */
const isLeftOver = (form: FormSession, row: EditedRow, record: Dict, isFollowed: boolean) =>
  !!row.isNext &&
  !(isFollowed && !isBlank(row.ref.undoPoint.before)) &&
  !row.changedSince?.().some((member) => row.ref.undoPoint.groups.has(member)) &&
  isUntouched(form, row, record) &&
  isLackingRow(form, row.group, record)

/** The row as its group has it. */
const storedRow = (form: FormSession, { group, isNew, ref }: EditedRow): DetailRow | undefined =>
  isNew
    ? undefined
    : rowAt(groupNow(form, group, ref.around), findIndex(form.config, form.data, { ...ref, draft: undefined }))

const partIn = (rows: unknown, part: DetailRow) => rowAt(rows, placeOfRow(rows, identityOf(part)))

/**
 * Takes over what has become of the row since the draft was made of it, as it was then; what the user has changed in it stays
 * as it is.
 */
const mergeStored = (form: FormSession, group: string, draft: Dict, base: Dict, row: Dict) => {
  const isOther = (record: Dict, name: string) =>
    record[name] !== base[name] && recordText(record[name]) !== recordText(base[name])
  const isNews = (name: string) => isOther(row, name) && !isOther(draft, name)
  const changed = Object.keys(row).filter((name) => isOther(row, name))
  if (!changed.length) return
  // The row that was chosen goes with its value.
  const news = changed.filter((name) => isNews(name) || isNews(valueNameOf(name, row)))
  // The parts stay the same rows: somebody may be working with one.
  const [taken, known] = [copyOfRow(row), copyOfRow(row)]
  for (const name of news) draft[name] = taken[name]
  for (const name of changed) {
    const path = `${group}.${name}`
    if (!news.includes(name) && rowGroupAt(form.config, path)) {
      for (const part of rowsOf(draft[name])) {
        const [before, now] = [partIn(base[name], part), partIn(row[name], part)]
        if (before && now) mergeStored(form, path, part, before, now)
      }
      // Where all are others, a script has filled the group anew.
      const isFilledAnew = rowsOf(base[name]).length && !rowsOf(row[name]).some((part) => partIn(base[name], part))
      const come = rowsOf(taken[name]).filter((part) => !partIn(base[name], part) && !partIn(draft[name], part))
      if (come.length && !isFilledAnew) draft[name] = appended(draft[name], ...come)
    }
    base[name] = known[name]
  }
}

/** Gives the row as its group has it, and takes over what has become of that. */
const followGroup = (form: FormSession, edited: EditedRow): DetailRow | undefined => {
  const row = storedRow(form, edited)
  if (row) mergeStored(form, edited.ref.group, edited.ref.draft.record, edited.base, row)
  return row
}

/** The group's row in the row editor, for who goes through all rows: one that has gone is none, nor is a new one that is empty. */
export const rowBeingTyped = (form: FormSession, group: string): RowRef | undefined => {
  const [row] = editedRows(form)
  if (row?.ref.group !== group) return undefined
  return (row.isNew ? !isEmptyRow(row.ref.draft.record) : followGroup(form, row)) ? row.ref : undefined
}

/** Puts the row into its group; false when that has no such row any more. */
const storeDraft = (form: FormSession, row: EditedRow): boolean => {
  const { group, isNew, ref } = row
  const { draft, around } = ref
  const rows = groupNow(form, group, around)
  notePartChanged(form, around)
  if (isNew) {
    // What scripts have decided about the row finds it in the group from now on.
    draft.isNew = false
    putGroup(form, group, appended(rows, draft.record), around)
    return true
  }
  const old = followGroup(form, row)
  if (!old) return false
  putGroup(form, group, replaced(rows, old, draft.record), around)
  return true
}

/** Rows that were taken over while a script was filling their groups anew. */
const awaitedIn = forEachForm(() => new Set<EditedRow>())

const tellGone = () => showToast(translate('rowIsGone'))

/** The edited row's group has it from now on. Scripts and files that are still at work for it go on, and write there. */
const commitDraft = (form: FormSession, row: EditedRow) => {
  const { isNew, work, ref, outdated } = row
  for (const stop of outdated) stop()
  const isAwaited = !!work.now.length || transfersOf(form).isFor(ref.row)
  const isLeft = isNew && !isAwaited && isEmptyRow(ref.draft.record)
  if (ref.draft.record.rowstate === 'removed') tellGone()
  else if (!isLeft && !storeDraft(form, row)) {
    // A script has taken the row out, or fills its group anew at the moment.
    if (rowsOf(groupNow(form, row.group, ref.around)).length) tellGone()
    else awaitedIn(form).add(row)
  }
  ref.draft.isCommitted = true
  row.changedSince = form.watchUser()
  // Whether a next row that nobody has touched stays is known only when its scripts have ended.
  if (!row.isNext || row.isTouched) ref.undoPoint.keep()
}

/** Rows may have been given anew: what is new in them shows in the editor, too, and what was taken over finds its place. */
export const refreshEditedRows = (form: FormSession) => {
  for (const row of editedRows(form)) followGroup(form, row)
  const awaited = awaitedIn(form)
  for (const row of awaited) if (storeDraft(form, row)) awaited.delete(row)
}

/** What a row that was taken over calls for, once its scripts have ended. */
const afterCommit = async (form: FormSession, taken: EditedRow, isFollowed = false) => {
  const { group, ref, isNew } = taken
  // Nobody fills its group any more.
  if (awaitedIn(form).delete(taken)) tellGone()
  const row = findRow(form.config, form.data, ref)
  const isFree = !!row && !transfersOf(form).isFor(ref.row)
  const isLeft = isFree && isLeftOver(form, taken, row, isFollowed)
  if (isLeft || (isFree && isNew && isEmptyRow(row))) removeRows(form, group, [row], ref.around)
  // Totals have counted it.
  if (isLeft) ref.undoPoint.revert()
  else ref.undoPoint.keep()
  await runChange(form, group, ref.around)
  if (!ref.around) await rowsChanged(form)
}

/** For what the boxes of its open row hold back. */
export const isInRow =
  (form: FormSession) =>
  ({ kind, config }: FieldPlace) =>
    kind === 'rowEditor' && formOf(config()) === form

/** Takes the edited row over into its group. With `another` the editor stays open, for the next one. */
export const addRow = async (form: FormSession, another = false): Promise<void> => {
  // Values that are still being typed belong to the row.
  endTyping()
  const row = editedRow(form)
  if (!row) return
  const unread = unreadIn(isInRow(form))
  if (unread) return showToast(unread)
  commitDraft(form, row)
  if (another) {
    openNewRow(form, row.group)
    editedRow(form)!.isNext = !row.ref.around
  } else closeLayer(form)
  await form.inTurn(() => afterCommit(form, row, another))
  await form.work.ended()
}

/** Takes over all rows in the row editor; false when one has something in it that cannot be read. */
export const addRows = async (form: FormSession): Promise<boolean> => {
  for (const _ of editedRows(form)) await addRow(form)
  return !editedRow(form)
}

/** Closes the innermost row without taking it over. What its scripts have written elsewhere goes with it. */
export const giveUpRow = async (form: FormSession): Promise<void> => {
  const row = editedRow(form)
  if (!row) return
  transfersOf(form).stopFor(row.ref.row, row.sentBefore)
  tidyRows(form.config, form.data)
  const hasWritten = row.ref.undoPoint.revert()
  closeLayer(form)
  publishData(form)
  // Totals may have counted the draft. Where its scripts were the first to work a total out, that is empty again.
  const isOther = recordText(row.ref.draft.record) !== row.opened
  if ((isOther || hasWritten) && !row.ref.around) await form.inTurn(() => rowsChanged(form))
}
