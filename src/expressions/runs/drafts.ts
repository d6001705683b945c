import type { Dict } from '@/core/types'
import {
  deepCopy,
  groupOf,
  identityOf,
  isRecord,
  isRowKey,
  isSameRow,
  nextKey,
  ownValuesOf,
  placeOfRow,
  rowsOf,
} from '@/core/values'
import { noteView } from '../interpreter'

// While a row is in the row editor, its group has the row as it was. Scripts find it as it is, whatever way they go through the
// rows, and what they write into the group is there.

interface Shown {
  group: Dict
  edited: Dict
  view: Dict
  isOpen: () => boolean
}
const byGroup = new WeakMap<object, Shown>()
const byView = new WeakMap<object, Shown>()

/** `isOpen`: the row is still in the row editor. It stands for its old self; a new one comes behind the others. */
export const withDraft = (given: unknown, edited: Dict, isOpen: () => boolean): Dict => {
  const group: Dict = isRecord(given) ? given : {}
  const known = byGroup.get(group)
  if (known?.edited === edited) return known.view
  const row = identityOf(edited)
  const isNew = placeOfRow(group, row) < 0
  const isIt = (value: unknown) => !isNew && isRecord(value) && isSameRow(identityOf(value), row) && isOpen()
  const isItsKey = (key: string | symbol) =>
    isNew &&
    typeof key === 'string' &&
    isRowKey(key) &&
    !Object.hasOwn(group, key) &&
    Number(key) === nextKey(group) &&
    isOpen()
  const get = (_: Dict, key: string | symbol) => {
    const value = group[key as string]
    if (key === 'length' && isNew && Array.isArray(group) && isOpen()) return value + 1
    return isItsKey(key) || (typeof key === 'string' && isRowKey(key) && isIt(value)) ? edited : value
  }
  const withItsKey: ProxyHandler<Dict> = {
    get,
    has: (_, key) => key in group || isItsKey(key),
    ownKeys: () => {
      const keys = Reflect.ownKeys(group)
      return isOpen() ? [...keys, String(nextKey(group))] : keys
    },
    getOwnPropertyDescriptor: (_, key) =>
      Reflect.getOwnPropertyDescriptor(group, key) ??
      (isItsKey(key) ? { value: edited, writable: true, enumerable: true, configurable: true } : undefined),
  }
  const view = new Proxy(group, isNew ? withItsKey : { get })
  noteView(view, () => {
    if (!isOpen()) return group
    const plain: Dict = Array.isArray(group) ? [...group] : { ...group }
    plain[isNew ? nextKey(group) : placeOfRow(group, row)] = edited
    return plain
  })
  const shown = { group, edited, view, isOpen }
  byGroup.set(group, shown)
  byView.set(view, shown)
  return view
}

const records = new WeakMap<object, object>()

/** The form's record for who takes it as a whole; `shown` gives its groups as scripts find them. */
export const withShown = (data: Dict, shown: (name: string, group: unknown) => unknown): Dict => {
  const view = new Proxy(data, {
    get: (_, name) =>
      isRecord(data[name as string]) ? shown(String(name), data[name as string]) : data[name as string],
  })
  records.set(view, data)
  return view
}

/** The record itself. */
export const recordBehind = <Value>(value: Value): Value =>
  isRecord(value) ? ((records.get(value) ?? value) as Value) : value

/**
 * The group that a script has written, without drafts: the row editor keeps these. In the place of `own`, the draft of a row of
 * this group, stays the row as it was `before`; a draft from another group comes as a copy.
 */
export const withoutDrafts = (written: object, before: unknown, edited: Dict[], own?: Dict): object => {
  const view = byView.get(written)
  if (view && (view.group === before || !view.isOpen())) return view.group
  const rows = view || edited.length ? rowsOf(written) : []
  if (!view && !rows.some((row) => edited.includes(row))) return written
  const stored = new Map(rowsOf(before).map((row) => [identityOf(row), row]))
  const left = rows.flatMap((row) => {
    if (!edited.includes(row)) return row
    return row === own ? (stored.get(identityOf(row)) ?? []) : deepCopy(row)
  })
  return Array.isArray(written) ? left : groupOf(left, ownValuesOf(written))
}
