import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { isObject, readPath } from '@/core/values'
import { rowGroupAt, rowsOf } from '../rows/rowGroup'

/** The field as a member of the record that it stands in, whatever group that belongs to. */
export const withinRecord = (field: FieldMeta): FieldMeta => {
  const name = String(field.paramrealpath).toLowerCase().split('.').at(-1)!
  return { ...field, parampath: name, paramrealpath: name }
}

/** The records in which a field has a value: the form's, its group's, or one for each row. */
export const recordsOf = (config: ScreenConfig, field: FieldMeta, data: Dict): Dict[] => {
  const path = String(field.paramrealpath).toLowerCase()
  const group = path.slice(0, Math.max(0, path.lastIndexOf('.')))
  if (!group) return [data]
  const holder = readPath(data, group)
  if (rowGroupAt(config, group)) return rowsOf(holder)
  return isObject(holder) ? [holder] : []
}
