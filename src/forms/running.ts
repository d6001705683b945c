import type { FieldMeta } from '@/core/types'
import type { RowIdentity } from '@/core/values'

/** A field that the user has changed, and its row. */
export interface Changed {
  field: FieldMeta
  row?: RowIdentity
}

/** What a change sets off. It can be done again when its user was signed out meanwhile. */
export interface Work {
  (): Promise<unknown>
  change?: Changed
}

/** What is at work in a form, or for one of its rows. */
export class RunningWork {
  private readonly running = new Map<Promise<unknown>, Work>()

  get now(): Work[] {
    return [...this.running.values()]
  }

  /** Runs something that a save has to wait for. Nobody waits for what has been forgotten, nor for the press that began it. */
  async track(work: Work, forgotten?: Promise<void>, again: Work = () => this.track(work)): Promise<void> {
    const run = work()
    const waited = forgotten ? Promise.race([run, forgotten]) : run
    this.running.set(waited, again)
    const end = () => this.running.delete(waited)
    waited.then(end, end)
    await waited
  }

  /** Ends when nothing, or nothing of that kind, is at work any more, what came meanwhile included. */
  async ended(isMeant: (work: Work) => boolean = () => true): Promise<void> {
    const left = () => [...this.running].flatMap(([run, work]) => (isMeant(work) ? [run] : []))
    while (left().length) await Promise.allSettled(left())
  }
}
