import { CustomAlert, LoaderModal } from '@/core/dialogs'
import type { Dict } from '@/core/types'
import { chance } from '@/forms/testTime'
import type { ChangeEnd } from '@/session'
import { SelectDataViewItemBtn } from './buttons'
import { openListSession } from './listSession'
import type { DataViewConfig } from './types'

// A user ticks and counts in the rows of a list and presses its buttons, at random, while the server is slow, refuses or does not answer,
// and colleagues work in the same records. Whatever comes when:
// - a press sends what is marked by then, each row once and with its own count;
// - a mark stays until it is used or taken back, its row has gone, or the user asks for other rows; none appears by itself;
// - when all is quiet, the list shows what the server has.
//
// MARKS=1-50000 npx jest anyMarks   tries as many as you have time for.

const mockSend = jest.fn<Promise<ChangeEnd>, [string, Dict]>()
jest.mock('@/session', () => ({
  ...jest.requireActual('@/session'),
  DATA_SIZE: 4,
  sendChange: (command: string, parameters: Dict) => mockSend(command, parameters),
}))

const turn = () => new Promise((done) => setImmediate(done))

const walk = async (seed: number) => {
  const any = chance(seed)
  const one = <Item>(items: readonly Item[]): Item => items[any(items.length)]
  const [beginsTicked, isShaky, isLong] = [any(4) === 0, any(2) === 0, any(2) === 0]
  const all = Array.from({ length: isLong ? 10 : 3 }, (_, at): Dict => ({ id: `${at + 1}` }))
  let server = all
  const change = (id: string, isGone = false) => {
    // One that has changed and comes once more with the next page could be another row of the same record.
    const next = (row: Dict) => (isGone ? [] : [isLong ? row : { ...row, left: any(100) }])
    server = server.flatMap((row) => (row.id === id ? next(row) : [row]))
  }

  /** Answers that are on their way. */
  const held: ((isLost: boolean) => void)[] = []
  const arrive = (isLost = false) => held.splice(any(held.length), 1)[0]?.(isLost)
  const page = (_: unknown, number: number) => {
    const read = () => server.slice(number * 4 - 4, number * 4).map((row) => ({ ...row, checkType: beginsTicked }))
    const early = any(2) ? read() : undefined
    return new Promise<Dict[] | undefined>((done) =>
      held.push((isLost) => done(isLost ? undefined : (early ?? read()))),
    )
  }
  const quiet = async () => {
    for (await turn(); held.length; await turn()) arrive()
  }

  let date = 1
  jest.setSystemTime(new Date(2027, 0, date))
  const today = { fieldpath: 'due', datatype: 'date', defaultvalue: '2027-01-01', givenDefault: 'sysdate' }
  const Style = { defaultselect: beginsTicked ? '1' : undefined }
  const config = { isDataView: '1', Criteria: [today], ShowColumn: [], Style } as unknown as DataViewConfig
  const session = openListSession(config, {}, { keyOf: ({ id }) => id, page })

  /** What the user means, by the rows' ids. */
  const marks = new Map<string, { ticked: boolean; qty?: number }>()
  const meant = (id: string) => marks.get(id) ?? { ticked: beginsTicked }
  const isAtWork = () => session.state.rows.some(({ id }) => meant(id).ticked || meant(id).qty)
  let [wantsOthers, isNewDay, isKnown, before] = [true, false, true, session.state]
  const forgetGone = () => {
    const ids = session.state.rows.map(({ id }) => id)
    if (isKnown) for (const id of marks.keys()) if (!ids.includes(id)) marks.delete(id)
  }
  session.subscribe(() => {
    const { loading, failed, topic } = session.state
    if (loading === 'new' && before.loading !== 'new') {
      wantsOthers ||= isNewDay && !isAtWork()
      isNewDay = false
    }
    if (topic !== before.topic && wantsOthers) {
      marks.clear()
      wantsOthers = false
    }
    // Rows for which something was done are away while nobody knows what has become of them.
    if (before.loading && !loading && before.loading !== 'next') isKnown = !failed
    before = session.state
    forgetGone()
  })

  const press = async (command: string, columns: string[]) => {
    const told = (row: Dict) => columns.map((name) => row[name] || 0)
    const ticked = session.state.rows.filter(({ id }) => meant(id).ticked).map(({ id }) => ({ ...meant(id), id }))
    const sent: unknown[] = []
    mockSend.mockImplementation(async (_, row) => {
      const { id } = row
      sent.push(told(row))
      if (!wantsOthers && any(3) === 0) arrive()
      await turn()
      const end = any(5) ? 'done' : one(['refused', 'lost', 'lost, but done'])
      if (end === 'refused') return { isRefused: true }
      if (end.endsWith('done')) change(id, command === 'ROW_005' || any(3) === 0)
      if (end !== 'done' || command !== 'REMIND' || !meant(id).qty)
        marks.set(id, { ticked: false, qty: end === 'done' ? 0 : meant(id).qty })
      if (end !== 'done') return { isLost: true }
      if (command === 'ROW_005') marks.delete(id)
      // Where all rows begin ticked, they stay so once nothing is left to be done.
      else if (beginsTicked && sent.length === ticked.length)
        for (const row of ticked) marks.set(row.id, { ...meant(row.id), ticked: true })
      return { answer: {} as never }
    })
    const given = columns.map((name) => ({ id: name, inputparampath: name, viewfieldpath: name }))
    const button = { actiontype: 'delete', metadatacode: command, meta_dm_transfer_process_mobile: given }
    await SelectDataViewItemBtn(button as never, undefined, config)
    forgetGone()
    const isRight = String(sent) === String(ticked.slice(0, sent.length).map(told))
    // "Please wait."
    const isSent = sent.length || !ticked.length || session.state.loading
    return isRight && isSent ? undefined : { command, ticked, sent }
  }

  const mark = (set: (row: Dict) => unknown) => () => {
    const row = one(session.state.rows)
    if (row) set(row)
  }
  const does: Record<string, () => unknown> = {
    'an answer': () => arrive(isShaky && any(4) === 0),
    tick: mark((row) => {
      marks.set(row.id, { ...meant(row.id), ticked: !row.checkType })
      session.replaceRow(row, { checkType: !row.checkType })
    }),
    count: mark((row) => {
      const qty = any(4)
      marks.set(row.id, { ticked: qty > 0, qty })
      session.enter(row, { qty, checkType: qty > 0 })
    }),
    book: () => press('BOOK', ['id', 'qty']),
    remind: () => press('REMIND', ['id']),
    delete: () => press('ROW_005', ['id']),
    next: () => void session.loadNext(),
    'the timer': () => void (session.state.loading || session.refresh(false, true)),
    'another search': () => {
      wantsOthers = true
      void session.load()
    },
    'another day': () => {
      if (beginsTicked) return
      jest.setSystemTime(new Date(2027, 0, ++date))
      isNewDay = true
      session.followDay()
    },
    'a colleague changes a row': () => change(one(all).id),
    'takes one away': () => change(one(all).id, true),
    'gives them back': () => {
      server = all.map((row) => server.find(({ id }) => id === row.id) ?? row)
    },
  }

  const steps: string[] = []
  const look = (wrong?: unknown) => {
    const odd = session.state.rows.filter(({ id, checkType, qty = 0 }) => {
      const { ticked, qty: counted = 0 } = meant(id)
      // What was booked still stands there until the server has said what is left.
      return ticked !== !!checkType || (qty !== counted && !(session.state.loading && !counted))
    })
    return wrong || odd.length ? { steps, wrong, odd, marks } : undefined
  }
  void session.load()
  await quiet()
  for (let step = 0; step < 40; step++) {
    const name = any(3) ? one(Object.keys(does)) : 'an answer'
    steps.push(name)
    const wrong = await does[name]()
    await turn()
    if (look(wrong)) return look(wrong)
  }
  await quiet()
  void session.refresh()
  for (await quiet(); session.state.hasMore; await quiet()) void session.loadNext()
  const shown = session.state.rows.map(({ id, left }) => [id, left])
  const isSame = String(shown) === String(server.map(({ id, left }) => [id, left]))
  return look(isSame ? await press('BOOK', ['id', 'qty']) : { shown, server })
}

test('what is marked in a list is what its buttons take, once, whatever comes when', async () => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'performance', 'queueMicrotask', 'setImmediate', 'setTimeout'] })
  jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  jest.spyOn(LoaderModal, 'show').mockReturnValue(undefined as never)
  const [first, last] = (process.env.MARKS ?? '1-2000').split('-').map(Number)
  for (let seed = first; seed <= last; seed++) expect([seed, await walk(seed)]).toEqual([seed, undefined])
}, 1e9)
