/** What a change sets off. It can be done again when the end of the session has cut it off. */
export type Work = () => Promise<unknown>

/** More than any form needs before it comes to rest. */
const mostCalled = 1000

const settled = (running: Map<Promise<unknown>, Work>) => Promise.allSettled(running.keys())

/** What is at work in a form. */
export class RunningWork {
  private readonly running = new Map<Promise<unknown>, Work>()
  /** Files on their way take long: only a save waits for them. */
  private readonly sending = new Map<Promise<unknown>, Work>()
  private readonly following = new Map<Promise<unknown>, Work>()
  private last: Promise<unknown> = Promise.resolve()
  private called = 0

  get now(): Work[] {
    return [...this.running.values(), ...this.sending.values(), ...this.following.values()]
  }

  /** Runs something that a save has to wait for. */
  async track(work: Work, isSending = false): Promise<void> {
    const running = isSending ? this.sending : this.running
    const run = work()
    running.set(run, work)
    try {
      await run
    } finally {
      running.delete(run)
      if (!this.running.size) this.called = 0
    }
  }

  /** The same for what has its turn when all that is at work has ended. */
  async follow(work: Work): Promise<void> {
    const run = this.last.then(async () => {
      while (this.running.size) await settled(this.running)
      await work()
    })
    this.last = run.catch(() => undefined)
    this.following.set(run, work)
    await run.finally(() => this.following.delete(run))
  }

  /** Fails for the scripts of fields that change each other without an end. */
  countCalled() {
    if (++this.called > mostCalled) throw new Error('endlessChanges')
  }

  /** Ends when nothing is at work any more, what came meanwhile included. */
  async ended(): Promise<void> {
    for (const all = [this.running, this.sending, this.following]; all.some(({ size }) => size); )
      await Promise.all(all.map(settled))
  }
}
