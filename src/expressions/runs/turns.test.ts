import { inTurn } from './turns'

test('a run waits for the one before it, but not for ever', async () => {
  jest.useFakeTimers()
  const begun: number[] = []
  const [handler, row] = [{}, {}]
  const press = (number: number, milliseconds?: number) =>
    void inTurn(handler, row, () => {
      begun.push(number)
      return new Promise((done) => milliseconds && setTimeout(done, milliseconds))
    })
  press(1, 100)
  press(2)
  press(3)
  await jest.advanceTimersByTimeAsync(50)
  expect(begun).toEqual([1])
  await jest.advanceTimersByTimeAsync(50)
  expect(begun).toEqual([1, 2])
  await jest.advanceTimersByTimeAsync(30_000)
  expect(begun).toEqual([1, 2])
  await jest.advanceTimersByTimeAsync(60_000)
  expect(begun).toEqual([1, 2, 3])
})
