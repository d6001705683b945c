export type Key = string | number
/** Scripts give a variable the name of a function that others call: a call looks for the function. */
export type NameUse = 'type' | 'call'

/** What a script finds beyond its own variables. One such record stands for a run with everything that it calls. */
export interface Run {
  clock: Clock
  /** A name that is not there is an error, unless only its type is asked for. */
  read(name: string, use?: NameUse): any
  write(name: string, value: unknown): void
  /** The variables at the top of a script: all that the run calls can use them. They begin without a value. */
  declare(names: readonly string[]): void
  /** Shows a function's variable to later scripts. */
  share(name: string, value: unknown): void
  /**
   * The record in which the last step of a path such as `globValue.data.total` is kept. Such records are replaced while
   * scripts wait, so every use asks again.
   */
  holder(root: string, keys: readonly Key[], forWriting: boolean): any
  /** What the statements so far have started and the next one needs. */
  settle(): Promise<unknown> | undefined
  /** The same surroundings for a call that comes after the run. */
  again(clock?: Clock): Run
}

/** Paths that begin with these names go through `holder`. */
export const liveRecords: readonly string[] = ['globValue', 'expression']

/** Ends a run whatever its script catches. */
export class Halt extends Error {}

const allowed = 2000
/** Items of lists that the built-in functions called in a run may make. */
const allowedItems = 1e8
/** A wait this short is no wait for anybody: a loop of such waits is as endless as one without. */
const noWait = 6
/** After so much work the app gets a turn, where the script waits anyway. */
const longTurn = 50

/** Counts how long a run has worked, in milliseconds, so that an endless loop fails the script and not the app. */
export class Clock {
  private worked = 0
  private entered = 0
  private left = 0
  private turn = 0
  private made = 0
  private halt?: Halt

  enter() {
    const now = performance.now()
    const pause = now - this.left
    if (this.left && pause < noWait) this.worked += pause
    else this.turn = now
    this.entered = now
  }

  leave() {
    this.left = performance.now()
    this.worked += this.left - this.entered
  }

  stop(halt: Halt) {
    this.halt = halt
    ticks = 0
  }

  check() {
    if (this.halt) throw this.halt
    if (this.worked + performance.now() - this.entered > allowed) this.stop(new Halt('The script ran too long'))
    if (this.halt) throw this.halt
  }

  make(items: number) {
    this.made += items
    if (this.made > allowedItems) this.stop(new Halt('The script uses too much memory'))
  }

  needsTurn() {
    const now = performance.now()
    if (now - this.turn < longTurn) return false
    this.turn = now
    return true
  }
}

let ofTurn: Clock | undefined

/** The clock of what the app calls back: promises do so before anything else has its turn, and a chain can be endless. */
export const clockOfTurn = () => {
  if (!ofTurn) {
    ofTurn = new Clock()
    setTimeout(() => {
      ofTurn = undefined
    }, 0)
  }
  return ofTurn
}

/** The run whose script works now. */
export let current: Run | undefined

export const inRun = <Result>(run: Run, work: () => Result): Result => {
  const before = current
  const changes = before?.clock !== run.clock
  if (changes) run.clock.enter()
  current = run
  try {
    return work()
  } finally {
    current = before
    if (changes) run.clock.leave()
  }
}

const ticksPerCheck = 500
let ticks = 0

/** Called for every turn of a loop and every call. */
export const tick = (work = 1) => {
  ticks -= work
  if (ticks >= 0) return
  ticks = ticksPerCheck
  current?.clock.check()
}
