import { end, type Frame, leaveGuards, type Step, waitFor, waitForTurns } from './machine'
import { current, tick } from './run'
import type { Evaluate, Store } from './scope'

/** The number of a step that is written later. */
export interface Label {
  at: number
}

/** What `break` and `continue` leave. */
interface Target {
  names: string[]
  /** A labelled block is left by its name only. */
  isBlock?: boolean
  breakTo: Label
  continueTo?: Label
  guards: number
}

/** The steps of one function while they are written. */
export class StepList {
  readonly steps: Step[] = []
  readonly targets: Target[] = []
  private guards = 0

  private add(make: (next: number) => Step) {
    this.steps.push(make(this.steps.length + 1))
  }

  compute(run: Evaluate) {
    this.add((next) => (frame) => {
      run(frame.env)
      return next
    })
  }

  store(run: Evaluate, store: Store) {
    this.add((next) => (frame) => {
      store(frame.env, run(frame.env))
      return next
    })
  }

  wait(run: Evaluate, store?: Store) {
    this.add((next) => (frame) => waitFor(frame, run(frame.env), next, store))
  }

  waitForTurns(run: Evaluate, store: Store) {
    this.add((next) => (frame) => waitForTurns(frame, run(frame.env), next, store))
  }

  /** Lookups that the statement has set off end before the next one begins. */
  settle() {
    this.add((next) => (frame) => {
      const work = current!.settle()
      return work ? waitFor(frame, work, next) : next
    })
  }

  go(label: Label) {
    this.add(() => () => label.at)
  }

  repeat(label: Label) {
    this.add(() => () => {
      tick()
      return label.at
    })
  }

  /** Goes on with the next step where the test holds. */
  goUnless(test: Evaluate, label: Label) {
    this.add((next) => (frame) => (test(frame.env) ? next : label.at))
  }

  choose(test: Evaluate, writeYes: () => void, writeNo?: () => void) {
    const otherwise: Label = { at: 0 }
    const after: Label = { at: 0 }
    this.goUnless(test, otherwise)
    writeYes()
    if (writeNo) this.go(after)
    this.place(otherwise)
    writeNo?.()
    this.place(after)
  }

  place(label: Label) {
    label.at = this.steps.length
  }

  giveBack(run: Evaluate) {
    const { guards } = this
    this.add(() => (frame) => {
      frame.result = run(frame.env)
      return guards ? leaveGuards(frame, end, 0) : end
    })
  }

  leave(name: string | undefined, isBreak: boolean) {
    const target = [...this.targets]
      .reverse()
      .find(({ names, isBlock, continueTo }) => (name ? names.includes(name) : !isBlock) && (isBreak || continueTo))
    const label = isBreak ? target!.breakTo : target!.continueTo!
    this.add(() => (frame) => leaveGuards(frame, label.at, target!.guards))
  }

  inTarget(target: Omit<Target, 'guards'>, write: () => void) {
    this.targets.push({ ...target, guards: this.guards })
    write()
    this.targets.pop()
    this.place(target.breakTo)
  }

  /** `write` stands in a try block; `writeCatch` follows an error, with the error stored. */
  guardCatch(write: () => void, store: Store | undefined, writeCatch: () => void) {
    const handler: Label = { at: 0 }
    const after: Label = { at: 0 }
    this.guarded((frame) => frame.guards.push({ catchAt: handler.at, store }), write)
    this.add((next) => (frame) => {
      frame.guards.pop()
      return next
    })
    this.go(after)
    this.place(handler)
    writeCatch()
    this.place(after)
  }

  guardFinally(write: () => void, writeFinally: () => void) {
    const finalizer: Label = { at: 0 }
    const after: Label = { at: 0 }
    this.guarded((frame) => frame.guards.push({ finallyAt: finalizer.at }), write)
    this.add(() => (frame) => {
      frame.guards.pop()
      frame.afterwards.push(() => after.at)
      return finalizer.at
    })
    this.place(finalizer)
    writeFinally()
    this.add(() => (frame) => frame.afterwards.pop()!())
    this.place(after)
  }

  private guarded(open: (frame: Frame) => void, write: () => void) {
    this.add((next) => (frame) => {
      open(frame)
      return next
    })
    this.guards++
    write()
    this.guards--
  }

  finished(result?: unknown): Step[] {
    this.giveBack(() => result)
    return this.steps
  }
}
