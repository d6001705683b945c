import { endTyping } from '@/controls/field'
import { globValue } from '@/core/globValue'
import { popRoute, pushRoute } from '@/core/navigationRef'
import { AppStore, setModalData, updateFloatButton } from '@/core/store'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, deepCopy, isBlank, isEmpty, isObject, isOn, lastName, readPath, writePath } from '@/core/values'
import { checkDisabled } from '@/expressions'
import { getRowItems } from '@/themes'
import { runChange } from '../change'
import { rowsChanged, runFormHandler, workOutRow } from '../handlers'
import { publishEditedRow } from '../publish'
import { changesEnded, track } from '../running'
import type { DetailRow } from '../types'
import { follow, groupNow, putGroup, scriptPlace } from './openGroups'
import { appended, groupAround, groupPath, replacedAt, rowAt, rowsOf } from './rowGroup'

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
}

/** Each row within the one before it. */
let levels: EditedRow[] = []

export const editedRows = () => (globValue.addRowsModal ? levels : none)
const none: EditedRow[] = []
/** The row whose fields are shown. */
export const editedRow = () => editedRows().at(-1)

export const isTyped = ({ group, opened }: EditedRow) =>
  JSON.stringify(readPath(globValue.modalData, groupPath(group))) !== opened

/** Rows are offered to pick from: over the form, or over a row that is being edited. */
let isPicking = false
export const offersRows = () => isPicking

/** Lays the screen for rows over what is shown. */
export const openAddRows = (group: FieldMeta, rowsconfigData: Dict) => {
  const path = groupPath(group)
  isPicking = !!rowsconfigData.config
  levels = editedRows()
  globValue.expression = { ...globValue.expression, groupPath: path }
  globValue.addRowsModal = true
  AppStore.dispatch(updateFloatButton(globValue.processSelectedTab))
  pushRoute('AddRows', { fieldConfig: group, rowsconfigData })
}

/** Takes that screen away. */
export const closeAddRows = () => {
  isPicking = false
  globValue.addRowsModal = levels.length ? true : null
  popRoute()
  AppStore.dispatch(updateFloatButton(globValue.processSelectedTab))
}

/** Shows rows in the row editor, also as they were when something closed it from outside. */
export const editRows = (rows: EditedRow[], data: Dict) => {
  AppStore.dispatch(setModalData(data))
  if (!globValue.addRowsModal) openAddRows(rows[0].group, { data, config: null })
  levels = rows
}

const isInner = ({ group }: EditedRow) => !!groupAround(globValue.mainConfig, group)

const start = (given: Omit<EditedRow, 'opened'>, record: Dict) => {
  const row: EditedRow = { ...given, opened: JSON.stringify(record) }
  const path = groupPath(row.group)
  if (isInner(row)) {
    Object.assign(row, { rows: groupNow(row.group), indexNow: () => row.index })
    levels = [...editedRows(), row]
    writePath(globValue.modalData, path, record)
    publishEditedRow()
  } else editRows([row], { [path]: record })
  if (!isOn(globValue.mainConfig?.jsonConfig?.runLoadExpression)) return
  void track(async () => {
    await workOutRow(scriptPlace(row.group, row.index)!.group)
    // What the form fills in by itself is nothing that the user could lose.
    row.opened = JSON.stringify(readPath(globValue.modalData, path))
  })
}

/** Puts the group into its place, without the innermost row or with it; then comes another row, or what lies below. */
const finish = ({ group }: EditedRow, rows: unknown, next?: () => void) => {
  putGroup(group, rows)
  levels = levels.slice(0, -1)
  if (next) next()
  else if (levels.length) publishEditedRow()
  else closeAddRows()
}

/** A new row, whose fields are all empty. */
export const openNewRow = (group: FieldMeta) => {
  const index = rowsOf(groupNow(group)).length
  // What scripts had decided about a row that was given up does not concern this one.
  const state = globValue.expression?.[groupPath(group)]
  if (isObject(state)) delete state[index]
  const fields = getRowItems(group, asList<FieldMeta>(globValue.mainConfig?.showFields))
  const names = fields.map(({ paramrealpath }) => lastName(paramrealpath))
  const record = { ...Object.fromEntries(names.map((name) => [name, ''])), rowsIndex: index }
  start({ group, index, isNew: true, indexNow: () => -1 }, record)
}

export const openRow = (group: FieldMeta, index: number) => {
  const row = rowAt(groupNow(group), index)
  if (row) start({ group, index, isNew: false, indexNow: follow(group, index) }, deepCopy(row))
}

/** A press on a row of the form: what a script has defined for it, else the row is opened. */
export const selectDataViewItemProcess = async (row: DetailRow, group?: FieldMeta | null): Promise<void> => {
  const { expression, mainConfig } = globValue
  if (!group || !expression || !mainConfig) return
  const path = groupPath(group)
  if (readPath(expression, `${path}drilldisable`)) return
  const found = rowsOf(groupNow(group)).indexOf(row)
  const index = found < 0 ? row.rowsIndex! : found
  const handler = readPath(expression, `${path}function`) ?? readPath(expression, `${path}.buttonfunction`)
  globValue.selectDataViewItemValue = row
  if (typeof handler === 'function') await track(() => runFormHandler(handler, scriptPlace(group, index)))
  else if (checkDisabled(group, expression, row)) openRow(group, index)
}

const hasValue = ([name, value]: [string, unknown]) =>
  name !== 'rowsIndex' && !(typeof value === 'object' ? isBlank(value) : isEmpty(value))

const take = async (another: boolean) => {
  // Values that are still being typed, and what scripts make of them, belong to the row.
  endTyping()
  await changesEnded()
  const row = editedRow()
  if (!row) return
  const { group, isNew } = row
  const record = deepCopy(readPath(globValue.modalData, groupPath(group)) ?? {})
  const rows = isInner(row) ? row.rows : groupNow(group)
  const index = row.indexNow()
  // Whoever is done with typing rows leaves the last one empty.
  const isEmptyRow = isNew && !Object.entries(record).some(hasValue)
  // A row that a script has removed meanwhile comes back with what the user has made of it.
  const taken = isNew || index < 0 ? appended(rows, record) : replacedAt(rows, index, record)
  finish(row, isEmptyRow ? rows : taken, another ? () => openNewRow(group) : undefined)
  const config = globValue.mainConfig
  void track(async () => {
    await runChange(group, scriptPlace(group))
    if (!isInner(row)) await rowsChanged(config)
  })
}
let taking: Promise<void> | undefined

/** Takes the edited row over into its group. With `another` the editor stays open, for the next one. */
export const addRow = async (another = false): Promise<void> => {
  taking ??= take(another).finally(() => {
    taking = undefined
  })
  await taking
  await changesEnded()
}

/** Closes the innermost row without taking it over; not while it is being taken over. */
export const giveUpRow = async (): Promise<void> => {
  await taking
  const row = editedRow()
  if (row) finish(row, isInner(row) ? row.rows : groupNow(row.group))
}
