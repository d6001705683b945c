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
  again(): Run
}

/** Paths that begin with these names go through `holder`. */
export const liveRecords: readonly string[] = ['globValue', 'expression']

/** Ends a run whatever its script catches. */
export class Halt extends Error {}

const allowed = 2000
/** What a run may make, in words of eight bytes: 100 MB. */
const allowedWords = 12.5e6
/** A wait this short is no wait for anybody: a loop of such waits is as endless as one without. */
const noWait = 6
/** After so much work the app gets a turn, where the script waits anyway. */
const longTurn = 50
/** So much of a long pause makes up for work: scripts that only stop for a moment now and then are endless, too. */
const recovery = 1 / 4
const rest = 100

/** How long the scripts that belong together have worked, in milliseconds: ten endless timers stop the app once. */
export class WorkTime {
  private worked = 0
  private entered = 0
  private left = 0
  private turn = 0
  private depth = 0

  enter() {
    if (this.depth++) return
    const now = performance.now()
    const pause = now - this.left
    if (this.left && pause < noWait) this.worked += pause
    else this.turn = now
    if (pause > rest) this.worked = Math.max(0, this.worked - pause * recovery)
    this.entered = now
  }

  leave() {
    if (--this.depth) return
    this.left = performance.now()
    this.worked += this.left - this.entered
  }

  get isOver() {
    return this.worked + (this.depth ? performance.now() - this.entered : 0) > allowed
  }

  needsTurn() {
    const now = performance.now()
    if (now - this.turn < longTurn) return false
    this.turn = now
    return true
  }
}

/** Sees to it that an endless script fails, and not the app. */
export class Clock {
  readonly time: WorkTime
  private made = 0
  private halt?: Halt

  constructor(time = new WorkTime()) {
    this.time = time
  }

  stop(halt: Halt) {
    this.halt = halt
    ticks = 0
  }

  check() {
    if (!this.halt && this.time.isOver) this.stop(new Halt('The script ran too long'))
    if (this.halt) throw this.halt
  }

  make(words: number) {
    this.made += words
    if (this.made > allowedWords) this.stop(new Halt('The script uses too much memory'))
    this.check()
  }
}

/** The run whose script works now. */
export let current: Run | undefined

export const inRun = <Result>(run: Run, work: () => Result): Result => {
  const before = current
  const changes = before?.clock !== run.clock
  if (changes) run.clock.time.enter()
  current = run
  try {
    return work()
  } finally {
    current = before
    if (changes) run.clock.time.leave()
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

const wordsPerCheck = 1e4
let room = wordsPerCheck

/** Called for whatever stays in memory, with its size in words. */
export const make = (words: number) => {
  room -= words
  if (room >= 0) return
  const made = wordsPerCheck - room
  room = wordsPerCheck
  current?.clock.make(made)
}
