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
  }
}

/** Ends when nothing is at work any more, what came meanwhile included. */
export const changesEnded = async (): Promise<void> => {
  while (running.size) await Promise.allSettled(running.keys())
}
