import { Writes } from './writes'

test.each([1, 100])('a value that a statement writes again is known among %d others', (count) => {
  const writes = new Writes()
  const rows = Array.from({ length: count }, () => ({}))
  for (const record of rows) {
    for (const name of ['qty', 'price', 'qty']) {
      if (!writes.has(record, name))
        writes.all.push({ owner: record, record, name, keys: [], before: undefined, isNew: true })
    }
  }
  expect(writes.all.map(({ record, name }) => [rows.indexOf(record), name])).toEqual(
    rows.flatMap((_, index) => [
      [index, 'qty'],
      [index, 'price'],
    ]),
  )
})
