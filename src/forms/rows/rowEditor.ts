import { endTyping } from '@/controls/field'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, deepCopy, isBlank, isEmpty, isObject, isOn, lastName, readPath, writePath } from '@/core/values'
import { checkDisabled } from '@/expressions'
import { getRowItems } from '@/themes'
import { runChange } from '../change'
import { rowsChanged, runFormHandler, workOutRow } from '../handlers'
import { recordText } from '../recordText'
import { appended, groupAround, groupPath, replacedAt, rowAt, rowsOf } from '../rowGroup'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'
import { closeLayer, type EditedRow, editedRow, editedRows, editRows, isTyped } from './layers'
import { follow, groupNow, putGroup, scriptPlace } from './openGroups'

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
    writePath(form.now.modalData, path, record)
    const around = editedRows(form).filter(({ group }) => path.startsWith(`${groupPath(group)}.`))
    editRows(form, [...around, row])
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
  if (next) next()
  else closeLayer(form)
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
