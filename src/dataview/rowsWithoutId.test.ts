import { refreshList } from '.'
import { column, settled, type TestLists, testLists } from './testLists'

let lists: TestLists
beforeAll(async () => {
  lists = await testLists()
})
afterAll(() => lists.server.close())
beforeEach(() => lists.reset())

const named = (count: number) => Array.from({ length: count }, (_, at) => ({ name: `n${at + 1}` }))

test('a refresh far down keeps the rows above, also where rows have no "id"', async () => {
  lists.serve(named(700))
  const { config, session } = await lists.open([column('name')])
  for (let page = 2; page <= 12; page++) await session.loadNext()
  session.place.last = 595
  await refreshList(config)
  expect(session.state.rows).toHaveLength(600)
})

test('after a deletion the next rows come, also where rows have no "id"', async () => {
  lists.serve(named(120))
  const { session } = await lists.open([column('name')])
  session.removeRows([session.state.rows[0]])
  lists.serve(named(120).slice(1))
  await settled()
  await session.loadNext()
  expect(session.state.rows).toHaveLength(100)
})

test('rows that say the same are all kept', async () => {
  lists.serve(Array.from({ length: 700 }, () => ({ name: 'done' })))
  const { config, session } = await lists.open([column('name')])
  for (let page = 2; page <= 12; page++) await session.loadNext()
  session.place.last = 595
  await refreshList(config)
  expect(session.state.rows).toHaveLength(600)
})

test('a tick stays in its own row, also beside others that say the same', async () => {
  lists.serve(Array.from({ length: 3 }, () => ({ name: 'done' })))
  const { session } = await lists.open([column('name')])
  session.replaceRow(session.state.rows[1], { checkType: true })
  await session.refresh()
  session.replaceRow(session.state.rows[2], { checkType: true })
  expect(session.state.rows.map(({ checkType }) => !!checkType)).toEqual([false, true, true])
})
