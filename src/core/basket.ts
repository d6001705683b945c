import { type GlobValue, globValue } from './globValue'
import { readOwn, showBasket, writeOwn } from './rowBasket'
import { loginUserInfo } from './sessionUser'
import { getLocalStorage, setLocalStorage } from './storage'
import type { Dict, FieldMeta, ScreenConfig } from './types'
import { asList, deepCopy, isEmpty, isOn } from './values'

// One basket a user, for all lists that collect rows. It outlives the app; only where nothing is kept on the device it
// lives in memory.

const idOf = ({ id }: Dict) => String(id)
const byId = (rows: Dict[]) => new Map(rows.map((row) => [idOf(row), row]))

/** Rows that were taken out: lists below may still show their counts. */
const takenOut = new Set<string>()

const entriesNow = (): Dict[] => {
  const kept = getLocalStorage('basket')
  // A basket that nothing was put into yet is empty, whatever screens with other baskets have left there.
  return asList<Dict>(kept === undefined ? globValue.basketItems : kept)
}

/** What was ordered without an answer, by id: the server may have that order. */
const doubtful = (): string[] => asList<string>(readOwn('basketInDoubt'))
const setDoubtful = (ids: string[]) => writeOwn('basketInDoubt', '', ids)

const keep = (entries: Dict[]) => {
  for (const entry of entriesNow()) takenOut.add(idOf(entry))
  for (const entry of entries) takenOut.delete(idOf(entry))
  const doubts = doubtful()
  if (doubts.length) setDoubtful(doubts.filter((id) => !takenOut.has(id)))
  setLocalStorage('basket', entries)
  showBasket(entries)
}

const collectsRows = ({ GroupLink }: ScreenConfig) => isOn(GroupLink?.usebasket)
const countersOf = (fields: unknown) =>
  asList<FieldMeta>(fields as FieldMeta[])
    .filter(({ usebasket }) => isOn(usebasket))
    .map(({ paramrealpath }) => String(paramrealpath))

/** How many there are of a row is the user's; all else, such as the price, is as the server has it now. */
const withCounts = (row: Dict, entry: Dict | undefined, counters: string[]): Dict =>
  entry ? { ...row, ...Object.fromEntries(counters.map((name) => [name, entry[name] ?? row[name]])) } : row

/** Rows need not have the column. */
const countIn = (row: Dict, name: string) => Number(row[name]) || 0
const isCounted = (row: Dict, counters: string[]) => counters.some((name) => countIn(row, name) > 0)

/** Rows with their counts in the basket, and ticked as they were when they were counted. The basket gets to know what has changed of them. */
export const withBasket = (rows: Dict[], config: ScreenConfig): Dict[] => {
  if (!collectsRows(config)) return rows
  const entries = entriesNow()
  const counters = countersOf(config.ShowColumn)
  const known = byId(entries)
  const shown = rows.map((row) => {
    const counted = withCounts(row, known.get(idOf(row)), counters)
    return counted !== row && isCounted(counted, counters) ? { ...counted, checkType: true } : counted
  })
  const fresh = byId(shown)
  // Other lists may have counted in columns of their own.
  keep(entries.map((entry) => ({ ...entry, ...fresh.get(idOf(entry)) })))
  return shown
}

/** Rows that are shown already, with what has become of their counts on other screens. */
export const recounted = (rows: Dict[], config: ScreenConfig): Dict[] => {
  if (!collectsRows(config)) return rows
  const counters = countersOf(config.ShowColumn)
  const known = byId(entriesNow())
  const none = Object.fromEntries(counters.map((name) => [name, 0]))
  const next = rows.map((row) => {
    const counted = withCounts(row, known.get(idOf(row)) ?? (takenOut.has(idOf(row)) ? none : undefined), counters)
    const isSame = counters.every((name) => countIn(counted, name) === countIn(row, name))
    return isSame ? row : { ...counted, checkType: isCounted(counted, counters) }
  })
  return next.some((row, at) => row !== rows[at]) ? next : rows
}

/** The same for a record that has a page of its own. */
export const withOwnCounts = (record: Dict, fields: FieldMeta[]): Dict => {
  const counters = countersOf(fields)
  if (!counters.length || isEmpty(record.id)) return record
  return withCounts(record, byId(entriesNow()).get(idOf(record)), counters)
}

/** Those of the rows that no basket brings back as they are: ticked and counted. */
export const outOfBasket = (rows: Dict[], config: ScreenConfig): Dict[] => {
  const known = byId(collectsRows(config) ? entriesNow() : [])
  return rows.filter((row) => !known.has(idOf(row)))
}

export const addBasketItem = (row: Dict) => {
  const entries = entriesNow()
  const isIn = entries.some((entry) => idOf(entry) === idOf(row))
  keep(isIn ? entries.map((entry) => (idOf(entry) === idOf(row) ? row : entry)) : [...entries, row])
}

/** Takes the row out when its count has reached 0, else keeps the lower count. */
export const removeBasketItem = (row: Dict, { paramrealpath = '' }: FieldMeta) => {
  const entries = entriesNow()
  if (Number(row[paramrealpath] ?? Number.NaN) === 0) keep(entries.filter((entry) => idOf(entry) !== idOf(row)))
  else keep(entries.map((entry) => (idOf(entry) === idOf(row) ? row : entry)))
}

/** For a list that is the open screen again. */
export const showListBasket = () => showBasket(entriesNow())

/** The basket's rows are being ordered, or only these of them. */
export const orderBasket = (only?: Set<string>) => {
  const user = loginUserInfo?.id
  const ordered = only ? new Set(only) : new Set(entriesNow().map(idOf))
  const left = (entries: Dict[]) => entries.filter((entry) => !ordered.has(idOf(entry)))
  return {
    /** Some of them were ordered before, and nobody knows whether the server has that order. */
    isInDoubt: doubtful().some((id) => ordered.has(id)),
    /** They are in doubt from now on, or no longer. */
    doubt: (isInDoubt: boolean) => {
      const others = doubtful().filter((id) => !ordered.has(id))
      if (loginUserInfo?.id === user) setDoubtful(isInDoubt ? [...others, ...ordered] : others)
    },
    /**
     * The server has the order. What has come into the basket meanwhile stays there, and so does that of the next user.
     */
    takeOut: () => {
      if (loginUserInfo?.id === user) keep(left(entriesNow()))
      // After signing out meanwhile, the user does not find them there again.
      else if (!loginUserInfo?.id) setLocalStorage(`basket${user}`, left(asList<Dict>(getLocalStorage('basket', user))))
    },
  }
}

const wording = (row: Dict | undefined) =>
  row && JSON.stringify(row, (name, value) => (['rowsIndex', 'checkid'].includes(name) ? undefined : value))

/**
 * Brings an order that was made from the basket and the basket together again. What was changed, added or taken out in the order is so in the basket
 * from now on; what has become of the basket elsewhere is so in the order. Gives the order's rows: the same ones where
 * nothing is new.
 */
export const agreeWithBasket = (rows: Dict[], { agreed }: NonNullable<GlobValue['basketOrder']>): Dict[] => {
  // Typed rows are the order's alone.
  const own = byId(rows.filter(({ id }) => !isEmpty(id)))
  const entries = entriesNow()
  const kept = byId(entries)
  const next = new Map<string, Dict>()
  for (const id of new Set([...own.keys(), ...kept.keys()])) {
    const [row, entry] = [own.get(id), kept.get(id)]
    const isFromBasket = wording(row) === agreed.get(id) && wording(entry) !== agreed.get(id)
    const stands = isFromBasket ? entry && deepCopy(entry) : row
    if (stands) next.set(id, stands)
  }
  agreed.clear()
  for (const [id, row] of next) agreed.set(id, wording(row)!)
  const isKept = next.size === entries.length && entries.every((entry) => wording(entry) === agreed.get(idOf(entry)))
  if (!isKept) keep(deepCopy([...next.values()]))

  const left = rows.flatMap((row) => {
    const stands = next.get(idOf(row))
    return isEmpty(row.id) || stands === own.get(idOf(row)) ? [row] : stands ? [stands] : []
  })
  const added = [...next].filter(([id]) => !own.has(id)).map(([, row]) => row)
  return added.length || left.length < rows.length || left.some((row, at) => row !== rows[at])
    ? [...left, ...added]
    : rows
}
