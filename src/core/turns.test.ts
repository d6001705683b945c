import { Turn, Turns } from './turns'

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

const after = (seconds: number) => new Promise<void>((done) => setTimeout(done, seconds * 1000))

test.each([
  ['answers again and again keeps its turn, however long that takes in all', [6, 6, 6], ['first', 'next']],
  ['is silent for long holds nobody up', [11], ['next', 'first']],
])('a script whose server %s', async (_, answers, expected) => {
  const ended: string[] = []
  const turns = new Turns()
  const first = new Turn(turns)
  void first.do(async () => {
    for (const seconds of answers) await first.hold(after(seconds))
    ended.push('first')
  })
  void new Turn(turns).do(async () => void ended.push('next'))
  await jest.advanceTimersByTimeAsync(30_000)
  expect(ended).toEqual(expected)
})
