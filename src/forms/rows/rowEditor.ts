import { endTyping } from '@/controls/field'
import { globValue } from '@/core/globValue'
import { popRoute, pushRoute } from '@/core/navigationRef'
import { AppStore, setModalData, updateFloatButton } from '@/core/store'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, deepCopy, isBlank, isObject, readPath, writePath } from '@/core/values'
import { checkDisabled, type RowPlace } from '@/expressions'
import { getRowItems } from '@/themes'
import { ChangeEventInput } from '../change'
import { runFormHandler } from '../handlers'
import { changesEnded, track } from '../running'
import type { DetailRow } from '../types'
import { appended, groupPath, replacedAt, rowAt, rowsOf } from './rowGroup'
import { rowsChanged } from './rowsChanged'

/** The row that is edited; an index behind the last row stands for a new one. */
export interface EditedRow {
  group: FieldMeta
  index: number
  isNew: boolean
}
let edited: EditedRow | undefined

export const editedRow = () => edited

const rowsNow = (group: FieldMeta) => readPath(globValue.data, groupPath(group))

/** Lays the screen for rows over the form. */
export const openAddRows = (group: FieldMeta, rowsconfigData: Dict) => {
  const path = groupPath(group)
  globValue.expression = { ...globValue.expression, groupPath: path }
  globValue.addRowsModal = true
  AppStore.dispatch(updateFloatButton(globValue.processSelectedTab))
  pushRoute('AddRows', { fieldConfig: group, rowsconfigData })
}

/** The form is in front again. */
export const closeAddRows = () => {
  edited = undefined
  globValue.addRowsModal = null
  popRoute()
  AppStore.dispatch(updateFloatButton(globValue.processSelectedTab))
}

const startRow = (row: EditedRow, data: Dict) => {
  edited = row
  AppStore.dispatch(setModalData(data))
}

/** Opens the row editor, also as it was when something closed it from outside. */
export const reopenRow = (row: EditedRow, data: Dict) => {
  startRow(row, data)
  openAddRows(row.group, { data, config: null })
}

/** A new row, whose fields are all empty. */
const newRow = (group: FieldMeta): [EditedRow, Dict] => {
  const path = groupPath(group)
  const index = rowsOf(rowsNow(group)).length
  // What scripts had decided about a row that was given up does not concern this one.
  const state = globValue.expression?.[path]
  if (isObject(state)) delete state[index]
  const fields = getRowItems(group, asList<FieldMeta>(globValue.mainConfig?.showFields))
  const names = fields.map(({ paramrealpath }) => String(paramrealpath).toLowerCase().split('.').at(-1)!)
  const row = { ...Object.fromEntries(names.map((name) => [name, ''])), rowsIndex: index }
  return [{ group, index, isNew: true }, { [path]: row }]
}

export const openNewRow = (group: FieldMeta) => reopenRow(...newRow(group))

export const openRow = (group: FieldMeta, index: number) => {
  const row = rowAt(rowsNow(group), index)
  if (row) reopenRow({ group, index, isNew: false }, { [groupPath(group)]: deepCopy(row) })
}

/** A press on a row of the form: what a script has defined for it, else the row is opened. */
export const selectDataViewItemProcess = async (row: DetailRow, group?: FieldMeta | null): Promise<void> => {
  const { expression, mainConfig } = globValue
  if (!group || !expression || !mainConfig) return
  const path = groupPath(group)
  if (readPath(expression, `${path}drilldisable`)) return
  const index = rowsOf(rowsNow(group)).indexOf(row)
  const place: RowPlace = { group: path, index: index < 0 ? row.rowsIndex : index }
  const handler = readPath(expression, `${path}function`) ?? readPath(expression, `${path}.buttonfunction`)
  globValue.selectDataViewItemValue = row
  if (typeof handler === 'function') await track({ field: group, row: place }, runFormHandler(handler, place))
  else if (checkDisabled(group, expression, row)) openRow(group, place.index!)
}

/** Takes the edited row over into the form. With `another` the editor stays open, for the next one. */
export const addRow = async (another = false): Promise<void> => {
  // Values that are still being typed, and what scripts make of them, belong to the row.
  endTyping()
  await changesEnded()
  if (!edited) return
  const { group, index, isNew } = edited
  const path = groupPath(group)
  const row = deepCopy(globValue.modalData?.[path] ?? {})
  const rows = rowsNow(group)
  // Whoever is done with typing rows leaves the last one empty.
  const isEmptyRow = isNew && Object.values(row).every(isBlank)
  if (!isEmptyRow) writePath(globValue.data, path, isNew ? appended(rows, row) : replacedAt(rows, index, row))
  if (another) startRow(...newRow(group))
  else closeAddRows()
  await ChangeEventInput(group)
  await rowsChanged()
}
