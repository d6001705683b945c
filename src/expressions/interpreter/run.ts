export type Key = string | number
/** Scripts give a variable the name of a function that others call: a call looks for the function. */
export type NameUse = 'type' | 'call'

/** A field of the form itself, or a variable that its scripts share. */
export interface ValueName {
  name: string
  isField: boolean
}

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
  /** Whether a record that the script has by a variable, or in a list, keeps this member as it is. */
  keeps?(record: object, key: Key): boolean
  /** What the statements so far have started and the next one needs. */
  settle(): Promise<unknown> | undefined
  /** Where others of its kind work beside it: how often the script has written the value. */
  writesOf?(value: ValueName): number | undefined
  /** The same surroundings for a call that comes after the run. */
  forLater(): Run
  /** The run goes on after this by itself: no other change has its turn meanwhile. */
  ask?<Answer>(answer: Promise<Answer>): Promise<Answer>
  /** What has to be waited for before a script goes on that has waited. */
  ready?(): Promise<void> | undefined
  /** Does a part of the run's work, up to the next wait. */
  during?<Result>(work: () => Result): Result
}

/** Paths that begin with these names go through `holder`. */
export const liveRecords: readonly string[] = ['globValue', 'expression']

/** Ends a run whatever its script catches. */
export class Halt extends Error {}

const longest = 8000
/** What the engine of phones does in eight seconds, others do in one: heavy scripts must end there, too. */
const allowed = 'HermesInternal' in globalThis ? longest : 2000
/** A script that has done less than this in that time was held up by a busy machine. */
const enoughTicks = 2e4
/** In words of eight bytes: 100 MB. */
const allowedWords = 12.5e6
/** A wait this short is no wait for anybody: a loop of such waits is as endless as one without. */
const noWait = 6
/** After so much work the app gets a turn, where the script waits anyway. */
const longTurn = 50
/** So much of a long pause makes up for work: scripts that only stop for a moment now and then are endless, too. */
const recovery = 1 / 4
const rest = 100
/** Promises can follow each other for ever without a turn for the app, and coarse clocks show pauses between them. */
const manyEntries = 200
const soon = globalThis.setTimeout
/** Timers, changes of fields and the like that may wait at the same time. */
const allowedTimers = 2000

/**
 * What the scripts that belong together have used up of time and memory, whatever way they work: ten endless timers stop
 * the app once.
 */
export class Budget {
  /** The part that each of them has for itself, also after an endless one. */
  private readonly reserve: number
  private worked = 0
  private made = 0
  private ticks = 0
  private timers = 0
  private entered = 0
  private left = 0
  private turn = 0
  private depth = 0
  private entries = 0

  constructor(reserve = 0) {
    this.reserve = reserve
  }

  enter() {
    if (this.depth++) return
    const now = performance.now()
    const pause = Math.max(0, now - this.left)
    if (!this.left || (pause >= noWait && this.entries < manyEntries)) {
      this.turn = now
      if (pause > rest) this.recover((pause * recovery) / allowed)
    } else this.worked += pause
    if (this.reserve) {
      this.worked = Math.min(this.worked, allowed * (1 - this.reserve))
      this.made = Math.min(this.made, allowedWords * (1 - this.reserve))
    }
    this.entered = now
    if (++this.entries === manyEntries)
      soon(() => {
        this.entries = 0
      }, 0)
  }

  leave() {
    if (--this.depth) return
    this.left = performance.now()
    this.worked += this.left - this.entered
  }

  private recover(share: number) {
    this.worked = Math.max(0, this.worked - allowed * share)
    if (!this.worked) this.ticks = 0
    this.made = Math.max(0, this.made - allowedWords * share)
  }

  make(words: number) {
    this.made += words
  }

  work(ticks: number) {
    this.ticks += ticks
  }

  /** Something is to run later; gives what to call when it does, or never will. */
  expect() {
    if (this.timers >= allowedTimers) {
      // Those that wait would go on and set others.
      this.worked = Math.max(this.worked, allowed * 1.25)
      this.ticks += enoughTicks
      throw new Halt('The script starts too much at once')
    }
    this.timers++
    return () => {
      this.timers--
    }
  }

  get isExpecting() {
    return this.timers > 0
  }

  /** Why the scripts have to stop, if they do. */
  get excess(): string | undefined {
    if (this.made > allowedWords) return 'The script uses too much memory'
    const worked = this.worked + (this.depth ? performance.now() - this.entered : 0)
    return worked > (this.ticks < enoughTicks ? longest : allowed) ? 'The script ran too long' : undefined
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
  readonly budget: Budget
  private halt?: Halt

  constructor(budget = new Budget()) {
    this.budget = budget
  }

  stop(halt: Halt) {
    this.halt = halt
    // Whatever the run still begins ends with its first step.
    ticks = 0
  }

  check() {
    const { excess } = this.budget
    if (!this.halt && !excess) return
    this.stop(this.halt ?? new Halt(excess))
    throw this.halt
  }
}

/** The run whose script works now. */
export let current: Run | undefined

export const inRun = <Result>(run: Run, work: () => Result): Result => {
  const before = current
  const { clock } = run
  const changes = before?.clock !== clock
  if (changes) clock.budget.enter()
  current = run
  try {
    if (changes) clock.check()
    return changes && run.during ? run.during(work) : work()
  } finally {
    current = before
    if (changes) clock.budget.leave()
  }
}

const ticksPerCheck = 500
let ticks = 0

/** Called for every turn of a loop and every call. */
export const tick = (work = 1) => {
  ticks -= work
  if (ticks >= 0) return
  current?.clock.budget.work(ticksPerCheck - ticks)
  ticks = ticksPerCheck
  current?.clock.check()
}

/** How often a record or list was put into another: only then can something have become endless. */
export let nested = 0
export const countNested = () => {
  nested++
}

const wordsPerCheck = 1e4
let room = wordsPerCheck

/** Called for whatever stays in memory, with its size in words. */
export const make = (words: number) => {
  room -= words
  if (room >= 0) return
  const made = wordsPerCheck - room
  room = wordsPerCheck
  current?.clock.budget.make(made)
  current?.clock.check()
}
