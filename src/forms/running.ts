/** What a change sets off. It can be done again when the end of the session has cut it off. */
export type Work = () => Promise<unknown>

const running = new Map<Promise<unknown>, Work>()

export const runningWork = (): Work[] => [...running.values()]

/** Runs something that a save has to wait for. */
export const track = async (work: Work): Promise<void> => {
  const run = work()
  running.set(run, work)
  try {
    await run
  } finally {
    running.delete(run)
    if (!running.size) called = 0
  }
}

/** More than any form needs before it comes to rest. */
const mostCalled = 1000
let called = 0

/** Fails for the scripts of fields that change each other without an end. */
export const countCalled = () => {
  if (++called > mostCalled) throw new Error('endlessChanges')
}

/** Ends when nothing is at work any more, what came meanwhile included. */
export const changesEnded = async (): Promise<void> => {
  while (running.size) await Promise.allSettled(running.keys())
}
