import { endTyping } from '@/controls/field'
import { popRoute, pushRoute } from '@/core/navigationRef'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, deepCopy, isBlank, isEmpty, isObject, isOn, lastName, readPath, writePath } from '@/core/values'
import { checkDisabled } from '@/expressions'
import { getRowItems } from '@/themes'
import { runChange } from '../change'
import { rowsChanged, runFormHandler, workOutRow } from '../handlers'
import { publishEditedRow } from '../publish'
import { recordText } from '../recordText'
import { appended, groupAround, groupPath, replacedAt, rowAt, rowsOf } from '../rowGroup'
import type { FormSession } from '../session'
import { updateFloat } from '../tabs'
import type { DetailRow } from '../types'
import { follow, groupNow, putGroup, scriptPlace } from './openGroups'

/** A row that is edited; an index behind the last row stands for a new one. */
export interface EditedRow {
  group: FieldMeta
  index: number
  isNew: boolean
  /** The record when it was opened, as text. */
  opened: string
  /** Its number by now. */
  indexNow: () => number
  /** The group of a row within an edited row. The row takes its place there until it is done: scripts find it so. */
  rows?: unknown
  /** The form as it was: what the row's scripts have made of it is given up with the row. */
  before?: Dict
}

/** Each row within the one before it. */
export const editedRows = ({ now, levels }: FormSession) => (now.addRowsModal ? levels : none)
const none: EditedRow[] = []
/** The row whose fields are shown. */
export const editedRow = (form: FormSession) => editedRows(form).at(-1)

export const isTyped = (form: FormSession, { group, opened }: EditedRow) =>
  recordText(readPath(form.now.modalData, groupPath(group))) !== opened

/** Lays the screen for rows over what is shown. */
export const openAddRows = (form: FormSession, group: FieldMeta, rowsconfigData: Dict) => {
  const path = groupPath(group)
  form.isPicking = !!rowsconfigData.config
  form.levels = editedRows(form)
  // A row that was edited before counts in no total any more.
  if (form.isPicking && !form.levels.length) form.now.modalData = undefined
  form.now.expression = { ...form.expression, groupPath: path }
  form.now.addRowsModal = true
  updateFloat(form)
  pushRoute('AddRows', { form, fieldConfig: group, rowsconfigData })
}

/** Takes that screen away. */
export const closeAddRows = (form: FormSession) => {
  form.isPicking = false
  form.now.addRowsModal = form.levels.length ? true : null
  popRoute()
  updateFloat(form)
}

/** Shows rows in the row editor, also as they were when something closed it from outside. */
export const editRows = (form: FormSession, rows: EditedRow[], data: Dict) => {
  publishEditedRow(form, data)
  if (!form.now.addRowsModal) openAddRows(form, rows[0].group, { data, config: null })
  form.levels = rows
}

const isInner = ({ config }: FormSession, { group }: EditedRow) => !!groupAround(config, group)

const noteForm = async (form: FormSession, row: EditedRow) => {
  // What was under way before is no matter of the row.
  if (form.work.now.length) await form.work.ended()
  row.before = deepCopy({ ...form.data, deleteRowsArray: form.now.deleteRowsArray })
}

/** Takes back what the row's scripts have written outside of it. */
const restoreForm = ({ now }: FormSession, { before }: EditedRow) => {
  if (!before) return
  const { deleteRowsArray, ...data } = before
  const isSame = (name: string) => JSON.stringify(now.data[name]) === JSON.stringify(data[name])
  for (const name of Object.keys({ ...now.data, ...data })) if (!isSame(name)) now.data[name] = data[name]
  now.deleteRowsArray = deleteRowsArray
}

const start = (form: FormSession, given: Omit<EditedRow, 'opened'>, record: Dict) => {
  const row: EditedRow = { ...given, opened: recordText(record) }
  const path = groupPath(row.group)
  if (isInner(form, row)) {
    Object.assign(row, { rows: groupNow(form, row.group), indexNow: () => row.index })
    form.levels = [...editedRows(form), row]
    writePath(form.now.modalData, path, record)
    publishEditedRow(form)
  } else {
    editRows(form, [row], { [path]: record })
    void noteForm(form, row)
  }
  if (!isOn(form.config.jsonConfig?.runLoadExpression)) return
  void form.work.track(async () => {
    await workOutRow(form, scriptPlace(form, row.group, row.index)!.group)
    // What the form fills in by itself is nothing that the user could lose.
    row.opened = recordText(readPath(form.now.modalData, path))
  })
}

/** Puts the group into its place, without the innermost row or with it; then comes another row, or what lies below. */
const finish = (form: FormSession, { group }: EditedRow, rows: unknown, next?: () => void) => {
  putGroup(form, group, rows)
  form.levels = form.levels.slice(0, -1)
  if (next) next()
  else if (form.levels.length) publishEditedRow(form)
  else closeAddRows(form)
}

/** A new row, whose fields are all empty. */
export const openNewRow = (form: FormSession, group: FieldMeta) => {
  const index = rowsOf(groupNow(form, group)).length
  // What scripts had decided about a row that was given up does not concern this one.
  const state = form.expression?.[groupPath(group)]
  if (isObject(state)) delete state[index]
  const fields = getRowItems(group, asList<FieldMeta>(form.config.showFields))
  const names = fields.map(({ paramrealpath }) => lastName(paramrealpath))
  const record = { ...Object.fromEntries(names.map((name) => [name, ''])), rowsIndex: index }
  start(form, { group, index, isNew: true, indexNow: () => -1 }, record)
}

export const openRow = (form: FormSession, group: FieldMeta, index: number) => {
  const row = rowAt(groupNow(form, group), index)
  if (row) start(form, { group, index, isNew: false, indexNow: follow(form, group, index) }, deepCopy(row))
}

/** A press on a row of the form: what a script has defined for it, else the row is opened. */
export const selectDataViewItemProcess = async (
  form: FormSession,
  row: DetailRow,
  group?: FieldMeta | null,
): Promise<void> => {
  const { expression } = form
  if (!group || !expression) return
  const path = groupPath(group)
  if (readPath(expression, `${path}drilldisable`)) return
  const found = rowsOf(groupNow(form, group)).indexOf(row)
  const index = found < 0 ? row.rowsIndex! : found
  const handler = readPath(expression, `${path}function`) ?? readPath(expression, `${path}.buttonfunction`)
  form.now.selectDataViewItemValue = row
  if (typeof handler === 'function') {
    await form.work.track(() => runFormHandler(form, handler, scriptPlace(form, group, index)))
  } else if (checkDisabled(group, expression, row)) openRow(form, group, index)
}

const hasValue = ([name, value]: [string, unknown]) =>
  name !== 'rowsIndex' && !(typeof value === 'object' ? isBlank(value) : isEmpty(value))

const take = async (form: FormSession, another: boolean) => {
  // Values that are still being typed, and what scripts make of them, belong to the row.
  endTyping()
  await form.work.ended()
  const row = editedRow(form)
  if (!row) return
  const { group, isNew } = row
  const record = deepCopy(readPath(form.now.modalData, groupPath(group)) ?? {})
  const rows = isInner(form, row) ? row.rows : groupNow(form, group)
  const index = row.indexNow()
  // Whoever is done with typing rows leaves the last one empty.
  const isEmptyRow = isNew && !Object.entries(record).some(hasValue)
  // A row that a script has removed meanwhile comes back with what the user has made of it.
  const taken = isNew || index < 0 ? appended(rows, record) : replacedAt(rows, index, record)
  finish(form, row, isEmptyRow ? rows : taken, another ? () => openNewRow(form, group) : undefined)
  void form.work.track(async () => {
    await runChange(form, group, scriptPlace(form, group))
    if (!isInner(form, row)) await rowsChanged(form)
  })
}

/** Takes the edited row over into its group. With `another` the editor stays open, for the next one. */
export const addRow = async (form: FormSession, another = false): Promise<void> => {
  form.taking ??= take(form, another).finally(() => {
    form.taking = undefined
  })
  await form.taking
  await form.work.ended()
}

/** Closes the innermost row without taking it over; not while it is being taken over. */
export const giveUpRow = async (form: FormSession): Promise<void> => {
  await form.taking
  const row = editedRow(form)
  if (!row) return
  const isPart = isInner(form, row)
  const hasChanged = isTyped(form, row)
  if (!isPart) restoreForm(form, row)
  finish(form, row, isPart ? row.rows : groupNow(form, row.group))
  if (hasChanged && !isPart) await form.work.track(() => rowsChanged(form))
}
