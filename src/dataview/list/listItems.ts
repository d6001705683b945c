import type { Dict } from '@/core/types'
import { isBlank } from '@/core/values'
import { isRowShown } from '../conditions'
import type { ListHost } from './host'
import { type RowPosition, rowPlaceOf } from './rowLook'

/** Rows that stand together under a title. */
export interface RowGroup {
  title?: string
  rows: Dict[]
  onPress?: () => void
}

interface TitleItem {
  id: string
  group: RowGroup
}
export interface RowItem {
  id: string
  row: Dict
  /** Its number among all rows, those that are not drawn included. */
  index: number
  place: RowPosition
}
export type Item = TitleItem | RowItem

/** A row that says nothing is none. */
const hasValue = (row: Dict) => {
  if (typeof row !== 'object') return false
  for (const key in row) if (key !== 'rowsIndex' && !isBlank(row[key])) return true
  return false
}

const known = new WeakMap<Dict, RowItem>()
/** The same row in the same place stays the same item: it is not drawn again when others come. */
const rowItem = (item: RowItem): RowItem => {
  const before = known.get(item.row)
  if (before && before.id === item.id && before.index === item.index && before.place === item.place) return before
  known.set(item.row, item)
  return item
}

/** What rows are called as long as they are drawn: under another name a row would be drawn anew, without its focus. */
const names = new WeakMap<object, string>()

/** Titles and rows one after the other. The host may know rows by something else than their `id`. */
export const itemsOf = (
  groups: RowGroup[],
  { keyOf = (row) => row.id, identityOf, takesInput }: Pick<ListHost, 'keyOf' | 'identityOf' | 'takesInput'>,
  /** What was drawn before. */
  drawn: Item[] = [],
): Item[] => {
  const items: Item[] = []
  const nameOf = (row: Dict) => identityOf && names.get(identityOf(row))
  const kept = new Set(identityOf && groups.flatMap(({ rows }) => rows.map(nameOf)))
  const ids = new Set<string>()
  let before = 0
  for (const group of groups) {
    if (group.title) items.push({ id: `title ${group.title}`, group })
    const numbered = group.rows.map((row, at) => ({ row, index: before + at }))
    const rows = numbered.filter(({ row }) => (takesInput || hasValue(row)) && isRowShown(row))
    before += numbered.length
    rows.forEach(({ row, index }, place) => {
      // Some lists have a record in several rows.
      const key = keyOf(row)
      const own = isBlank(key) ? `${index}` : String(key)
      const name = nameOf(row)
      // A script can work a row out anew: who types in it goes on there, but not in another that has come in its place.
      const old = identityOf && drawn[items.length]
      const isAgain = old && 'row' in old && String(keyOf(old.row) ?? '') === String(key ?? '')
      let id = name ?? (isAgain ? old.id : own)
      while (ids.has(id) || (id !== name && kept.has(id))) id += ` ${index}`
      ids.add(id)
      if (identityOf) names.set(identityOf(row), id)
      items.push(rowItem({ id, row, index, place: rowPlaceOf(place, rows.length) }))
    })
  }
  return items
}
