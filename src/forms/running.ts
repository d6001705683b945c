import type { FieldMeta } from '@/core/types'
import type { RowPlace } from '@/expressions'

/** A new value in the form, whose scripts may still be at work. */
export interface Change {
  field: FieldMeta
  row?: RowPlace
}

const running = new Map<Promise<unknown>, Change>()

export const runningChanges = (): Change[] => [...running.values()]

export const track = <Result>(change: Change, work: Promise<Result>): Promise<Result> => {
  running.set(work, change)
  const ended = () => {
    running.delete(work)
  }
  work.then(ended, ended)
  return work
}

/** Ends when no change is at work any more, those that came meanwhile included. */
export const changesEnded = async (): Promise<void> => {
  while (running.size) await Promise.allSettled(running.keys())
}
