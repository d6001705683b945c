import type { Dict, ExpressionState, FieldMeta } from '@/core/types'
import { isRecord, isString, lower, readPath } from '@/core/values'

// The state of a form holds what its scripts decided, under the path of a field or group and an ending: "amounthideShow",
// in a row group `rows.qtyhideShow`, for one row of it `rows[2].qtyhideShow`.

/** Scripts have decided about rows of the row only, which says nothing about itself. */
const isOnlyAround = (ofRow: Dict) => {
  const entries = Object.entries(ofRow)
  return !!entries.length && entries.every(([name, entry]) => isRecord(entry) && !/(style|lookupCriteria)$/.test(name))
}

/** What scripts have decided about the fields of one row. */
export const stateOfRow = (state: ExpressionState | undefined, group: string, index: unknown): Dict | undefined => {
  const ofRow = state?.[group]?.[String(index)]
  return isRecord(ofRow) && !isOnlyAround(ofRow) ? ofRow : undefined
}

/** The group's entry and the row's own, for a field that is drawn within its row. */
const rowEntries = (path: string, state: ExpressionState | undefined, row: Dict | null | undefined) => {
  const [group, name] = path.split('.')
  if (!row || name === undefined) return undefined
  return { name, ofGroup: state?.[group], ofRow: stateOfRow(state, group, row.rowsIndex) }
}

/** Whether the field is to be drawn. `row` is the record around it when that is a row of a group. */
export const checkIsShow = (field: FieldMeta, state?: ExpressionState | null, row?: Dict | null): boolean => {
  const parampath = lower(field.parampath)
  const path = field.actionmetadataid === 'dataStandart' ? lower(field.columnnamepath) : parampath
  const entries = rowEntries(path, state ?? undefined, row)
  if (entries) {
    const { name, ofGroup, ofRow } = entries
    return (ofRow ?? ofGroup)?.[`${name}hideShow`] !== 'hide'
  }
  if (!state) return true
  const own = readPath(state, `${parampath}hideShow`)
  if (!isString(own) || own === '' || own === 'show') return true
  const group = parampath.includes('.') ? parampath.split('.')[0] : ''
  return own !== 'hide' && state![`${group}hideShow`] !== 'hide'
}

/** Whether the field may be edited. Cells of a row group are locked row by row only. */
export const checkDisabled = (field: FieldMeta, state?: ExpressionState | null, row?: Dict | null): boolean => {
  const entries = rowEntries(lower(field.parampath), state ?? undefined, row)
  if (entries) return entries.ofRow?.[`${entries.name}disable`] !== 'disable'
  if (!state) return true
  const path = lower(field.paramrealpath)
  const own = state![`${path}disable`]
  if (!isString(own) || own === '') return true
  const group = path.includes('.') ? path.split('.')[0] : ''
  return own !== 'disable' && state![`${group}disable`] !== 'disable'
}
