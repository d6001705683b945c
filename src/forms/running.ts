/** What a change sets off. It can be done again when the end of the session has cut it off. */
export type Work = () => Promise<unknown>

/** More than any form needs before it comes to rest. */
const mostCalled = 1000

/** What is at work in a form. */
export class RunningWork {
  private readonly running = new Map<Promise<unknown>, Work>()
  private called = 0

  get now(): Work[] {
    return [...this.running.values()]
  }

  /** Runs something that a save has to wait for. */
  async track(work: Work): Promise<void> {
    const run = work()
    this.running.set(run, work)
    try {
      await run
    } finally {
      this.running.delete(run)
      if (!this.running.size) this.called = 0
    }
  }

  /** Fails for the scripts of fields that change each other without an end. */
  countCalled() {
    if (++this.called > mostCalled) throw new Error('endlessChanges')
  }

  /** Ends when nothing is at work any more, what came meanwhile included. */
  async ended(): Promise<void> {
    while (this.running.size) await Promise.allSettled(this.running.keys())
  }
}
