import { globValue } from '@/core/globValue'
import { showBasket } from '@/core/rowBasket'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isOn } from '@/core/values'
import type { DataViewConfig } from './types'

// One basket a user, for all lists that collect rows. It outlives the app; only where nothing is kept on the device it
// lives in memory.

const isSame = (one: Dict, other: Dict) => String(one.id) === String(other.id)
const entriesNow = (): Dict[] => {
  const kept = getLocalStorage('basket')
  // A basket that nothing was put into yet is empty, whatever screens with other baskets have left there.
  return asList<Dict>(kept === undefined ? globValue.basketItems : kept)
}

const keep = (entries: Dict[]) => {
  setLocalStorage('basket', entries)
  showBasket(entries)
}

const collectsRows = ({ GroupLink }: DataViewConfig) => isOn(GroupLink?.usebasket)

/** How many there are of a row is the user's; all else, such as the price, is as the server has it now. */
const withCounts = (row: Dict, entry: Dict | undefined, counters: string[]): Dict =>
  entry ? { ...row, ...Object.fromEntries(counters.map((name) => [name, entry[name] ?? row[name]])) } : row

/** Rows with their counts in the basket, which gets to know what has changed of them. */
export const withBasket = (rows: Dict[], config: DataViewConfig): Dict[] => {
  if (!collectsRows(config)) return rows
  const entries = entriesNow()
  const counters = asList<FieldMeta>(config.ShowColumn)
    .filter(({ usebasket }) => isOn(usebasket))
    .map(({ paramrealpath }) => String(paramrealpath))
  const byId = new Map(entries.map((entry) => [String(entry.id), entry]))
  const shown = rows.map((row) => withCounts(row, byId.get(String(row.id)), counters))
  const fresh = new Map(shown.map((row) => [String(row.id), row]))
  // Other lists may have counted in columns of their own.
  keep(entries.map((entry) => ({ ...entry, ...fresh.get(String(entry.id)) })))
  return shown
}

export const addBasketItem = (row: Dict) => {
  const entries = entriesNow()
  const isIn = entries.some((entry) => isSame(entry, row))
  keep(isIn ? entries.map((entry) => (isSame(entry, row) ? row : entry)) : [...entries, row])
}

/** Takes the row out when its count has reached 0, else keeps the lower count. */
export const removeBasketItem = (row: Dict, { paramrealpath = '' }: FieldMeta) => {
  const entries = entriesNow()
  if (Number(row[paramrealpath] ?? Number.NaN) === 0) keep(entries.filter((entry) => !isSame(entry, row)))
  else keep(entries.map((entry) => (isSame(entry, row) ? row : entry)))
}

/** For a list that is the open screen again. */
export const showListBasket = () => showBasket(entriesNow())

/** What was in it has been saved. */
export const emptyBasket = () => keep([])
