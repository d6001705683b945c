import type { CriteriaMap, Dict } from '@/core/types'
import { equals } from '@/core/values'
import { chance } from '@/forms/testTime'
import { DATA_SIZE } from '@/session'
import { openListSession } from './listSession'
import type { DataViewConfig } from './types'

// A hasty user, a slow server and others who work in the same records, at random. Whatever comes when, a list shows each row once
// and none that was deleted in it; ticks stay where they are; and when all is quiet, it shows what the server has.
//
// LISTS=1-50000 npx jest anyList   tries as many as you have time for.

const turn = () => new Promise((done) => setImmediate(done))

const walk = async (seed: number) => {
  const any = chance(seed)
  const one = <Item>(items: readonly Item[]): Item => items[any(items.length)]
  const [isShared, isShaky] = [any(2) === 0, any(3) === 0]
  let lastId = 0
  const newRow = (): Dict => ({ id: String(++lastId), kind: one(['a', 'b']) })
  let server = Array.from({ length: any(4) * 60 + any(60) }, newRow)
  /** How many children stand below a row. */
  const children = new Map<string, number>()
  const childrenOf = (id: string) =>
    Array.from({ length: children.get(id) ?? 2 }, (_, at) => ({ id: `${id}.${at + 1}` }))

  /** Answers that are on their way. */
  const held: ((isLost: boolean) => void)[] = []
  const arrive = (isLost = false) => held.splice(any(held.length), 1)[0]?.(isLost)
  const page = (criteria: CriteriaMap, number: number) => {
    const read = (): Dict[] => {
      if (criteria.parentid) return childrenOf((criteria.parentid as Dict)[0].operand)
      const found = server.filter(({ kind }) => !criteria.kind || kind === (criteria.kind as Dict)[0].operand)
      return found.slice((number - 1) * DATA_SIZE, number * DATA_SIZE).map((row) => ({ ...row }))
    }
    const early = any(2) ? read() : undefined
    return new Promise<Dict[] | undefined>((done) =>
      held.push((isLost) => done(isLost ? undefined : (early ?? read()))),
    )
  }
  const quiet = async () => {
    await turn()
    while (held.length) {
      arrive()
      await turn()
    }
  }

  const filter = { fieldpath: 'kind', lookuptype: 'combo', defaultvalue: '' }
  const config = { isDataView: '1', Criteria: [filter], ShowColumn: [], Style: {} } as unknown as DataViewConfig
  const session = openListSession(config, {}, { keyOf: ({ id }) => id, page })
  const shown = () => session.state.rows.map(({ id }) => id)
  const deleted = new Set<string>()
  const ticked = new Set<string>()
  const opened = new Set<string>()
  /** Pressed before; the list may have come anew since. */
  let pressed: Dict | undefined

  const does: Record<string, () => unknown> = {
    'an answer': () => arrive(isShaky && any(4) === 0),
    next: () => session.loadNext(),
    refresh: () => session.refresh(false, any(2) === 0),
    'what the ticks were for': () => {
      ticked.clear()
      void session.refresh(true)
    },
    scroll: () => {
      session.place.last = any(session.state.rows.length || 1)
    },
    press: () => {
      pressed = one(session.state.rows)
    },
    tick: () => {
      const row = one(session.state.rows)
      if (!row || session.state.loading === 'new') return
      session.replaceRow(row, { checkType: !row.checkType })
      if (!ticked.delete(row.id)) ticked.add(row.id)
    },
    'open or close': () => {
      const row = one(session.state.rows)
      if (!row || row.isLoading || session.state.loading === 'new') return
      if (!opened.delete(row.id)) opened.add(row.id)
      void session.toggleChildren(row, { parentid: equals(row.id) })
    },
    'a child of others': () => isShared && children.set(String(any(lastId) + 1), any(5)),
    delete: () => {
      if (!pressed) return
      const { id } = pressed
      server = server.filter((row) => row.id !== id)
      deleted.add(id)
      session.removeRows([pressed])
    },
    filter: () => {
      filter.defaultvalue = one(['', 'a', 'b'])
      session.chosen.add(filter)
      ticked.clear()
      opened.clear()
      void session.load()
    },
    'a row of others': () => isShared && server.unshift(newRow()),
    'a row that others delete': () => isShared && server.splice(any(server.length), 1),
  }
  const steps: string[] = []
  void session.load()
  if (any(2)) await quiet()
  for (let step = 0; step < 30; step++) {
    const name = any(4) ? one(Object.keys(does)) : 'an answer'
    steps.push(name)
    void does[name]()
    await turn()
    const ids = shown()
    // What a refresh has left out, further down, is closed when it comes again.
    for (const id of opened) if (!ids.includes(id)) opened.delete(id)
    if (new Set(ids).size < ids.length || ids.some((id) => deleted.has(id))) return { steps, ids }
  }
  await quiet()
  const ticks = session.state.rows.filter(({ checkType }) => checkType).map(({ id }) => id)
  if (!isShaky && String(ticks) !== String(shown().filter((id) => ticked.has(id)))) return { steps, ticks, ticked }
  const odd = session.state.rows.filter((row) => row.isLoading || (!isShaky && !!row.subData !== opened.has(row.id)))
  if (odd.length) return { steps, odd, opened }
  if (isShared || session.state.failed) {
    session.place.last = session.state.rows.length
    void session.refresh()
    await quiet()
  }
  while (session.state.hasMore) {
    void session.loadNext()
    await quiet()
  }
  const families = session.state.rows.filter(
    ({ id, subData }) =>
      subData && String(subData.map((row: Dict) => row.id)) !== String(childrenOf(id).map((row) => row.id)),
  )
  if (families.length) return { steps, families, meant: families.map(({ id }) => childrenOf(id)) }
  const meant = server.filter(({ kind }) => !filter.defaultvalue || kind === filter.defaultvalue).map(({ id }) => id)
  return String(shown()) === String(meant) ? undefined : { steps, shown: shown(), meant }
}

test('a list shows what the server has, whatever comes when', async () => {
  const [first, last] = (process.env.LISTS ?? '1-500').split('-').map(Number)
  for (let seed = first; seed <= last; seed++) expect([seed, await walk(seed)]).toEqual([seed, undefined])
}, 1e9)
