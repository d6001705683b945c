import { queue } from './order'

test('a queue does one thing after the other, also what the first one asks for while it begins', async () => {
  const seen: string[] = []
  const inTurn = queue()
  const work = (name: string, more?: () => unknown) => async () => {
    seen.push(`${name} begins`)
    more?.()
    await new Promise(setImmediate)
    seen.push(`${name} ends`)
  }
  const fails = () => {
    seen.push('broken')
    throw new Error('broken')
  }
  const first = inTurn(work('one', () => void inTurn(work('two'))))
  const broken = inTurn(fails).catch(({ message }) => message)
  await inTurn(work('three'))
  expect([await first, await broken]).toEqual([undefined, 'broken'])
  expect(seen).toEqual([
    ...['one', 'two'].flatMap((name) => [`${name} begins`, `${name} ends`]),
    'broken',
    'three begins',
    'three ends',
  ])
})
