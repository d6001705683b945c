import type { TestForms } from './testForms'

const turn = () => new Promise(setImmediate)

/**
 * For tests: a hasty user and a slow server. Time passes only as the test lets it, so that answers come in the order that
 * the test wants, and the same one every time.
 */
export const testTime = ({ server }: TestForms) => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'performance', 'queueMicrotask', 'setImmediate'] })
  let asked = 0
  let takes = (_question: number) => 0

  const answered = () => new Promise((done) => setTimeout(done, takes(asked++)))
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (_address, init) => {
    const text = await server.answerTo(String(init?.body))
    await answered()
    if (!text) throw new TypeError('connection broken')
    return { text: async () => text } as Response
  })

  const pass = async (milliseconds: number) => {
    for (let passed = 0; passed < milliseconds; passed++) {
      await turn()
      jest.advanceTimersByTime(1)
    }
    await turn()
  }
  return {
    pass,
    answered,
    /** From now on the server takes so many milliseconds for a question; the first one has the number 0. */
    slow: (milliseconds: typeof takes) => {
      asked = 0
      takes = milliseconds
    },
    /** Lets time pass until the work has ended. */
    ended: async <Result>(work: Promise<Result>): Promise<Result> => {
      let isEnded = false
      const end = () => (isEnded = true)
      work.then(end, end)
      for (let waited = 0; !isEnded; waited += 10) {
        if (waited > 100_000) throw new Error('This does not end')
        await pass(10)
      }
      return work
    },
  }
}

/** For tests: the same numbers for the same seed. */
export const chance = (seed: number) => {
  let state = (seed * 7919 + 1) & 0x7fffffff
  return (below: number) => {
    state = (state * 1103515245 + 12345) & 0x7fffffff
    return Math.floor((state / 0x80000000) * below)
  }
}
