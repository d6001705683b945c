import { queue } from './order'

/** A server that does not answer holds a form up no longer than this. */
export const longestSilence = 10_000
/** Scripts can ask again and again. */
const longestTurn = 60_000

/** Ends when the next answer, or the whole turn, takes too long. */
const patience = (giveUp: () => void) => {
  const ofTurn = setTimeout(giveUp, longestTurn)
  let ofAnswer = setTimeout(giveUp, longestSilence)
  return {
    renew: () => {
      clearTimeout(ofAnswer)
      ofAnswer = setTimeout(giveUp, longestSilence)
    },
    end: () => {
      clearTimeout(ofTurn)
      clearTimeout(ofAnswer)
    },
  }
}

/** More than any form needs before it comes to rest. */
const mostCalled = 1000

/** What happens in an open form is worked out in turns, one after the other. */
export class Turns {
  readonly next = queue()
  /** The turn of the change that is worked out now. */
  now?: Turn
  /** A script has been interrupted once: from then on, the journal notes what values are based on. */
  hasInterrupted = false
  /** Ends when the user has answered all that scripts have asked. */
  openQuestions?: Promise<void>
  /** The last message about a change was a warning, and nobody has pressed "Save" since it was read. */
  hasWarned = false
  private last = 0
  /** When something has happened in the form last, by its clock, but for a script's timer: that beats while nobody does anything. */
  lastWork = 0
  /** How often scripts have asked the server. */
  asked = 0
  /** The newest change that has had its turn. */
  newest = 0

  /** The form's clock: what happens in it gets the next number. */
  tick(isBeat = false) {
    this.last++
    if (!isBeat) this.lastWork = this.last
    return this.last
  }
}

/**
 * The turn of one change, with all that follows from it:
 * - while a script works, or waits for the server (`hold`), the change keeps its turn, but for no more than 10 s without an answer;
 * - while it waits for the user (`follow`), the next change has its turn, and the script gets another before it goes on.
 */
export class Turn {
  readonly turns: Turns
  /** When the change came, by the form's clock. What the user has typed since then stays. */
  readonly since: number
  /** The newest change that its scripts know: they have read something of it since they went on, or have begun after it. */
  known: number
  /** Others may have had their turn before this has ended. */
  isInterrupted = false
  /** It has waited for somebody else for so long that no save has to wait for it. */
  readonly forgotten: Promise<void>
  private forget!: () => void
  private forgetting?: ReturnType<typeof setTimeout>

  /** Gives the turn to the next one; only while it has it. */
  private pass?: () => void
  private patience?: ReturnType<typeof patience>
  private coming?: Promise<void>
  /** It took too long, and holds nobody up any more. */
  private isLate = false
  /** How much is at work in it. */
  private working = 0
  /** How many parts of it have not ended; they can be waiting for somebody. */
  private unfinished = 0
  private readonly nextCalled = queue()
  private called = 0
  /** Ends the scripts that wait. */
  private readonly ends = new Set<() => void>()

  constructor(turns: Turns, since = turns.tick()) {
    this.turns = turns
    this.since = this.known = since
    this.forgotten = new Promise((done) => {
      this.forget = done
    })
  }

  get isNow() {
    return !!this.pass
  }

  /** Ends when it has its turn; nothing when it has it already. */
  comes(): Promise<void> | undefined {
    if (this.pass) return undefined
    if (this.coming) return this.coming
    let begin = () => {}
    const coming = new Promise<void>((done) => {
      begin = done
    })
    // Known before it comes, which can be at once.
    this.coming = coming
    void this.turns.next(() => {
      begin()
      return new Promise<void>((pass) => this.begin(pass))
    })
    return coming
  }

  private begin(pass: () => void) {
    clearTimeout(this.forgetting)
    this.coming = undefined
    this.known = this.since
    this.turns.now = this
    this.turns.newest = Math.max(this.turns.newest, this.since)
    this.pass = pass
    this.patience = patience(() => {
      this.isLate = true
      this.end()
    })
    this.endWhenIdle()
  }

  private end() {
    this.forgetLater()
    const { pass, unfinished, turns } = this
    if (!pass) return
    this.patience!.end()
    this.patience = undefined
    this.pass = turns.now = undefined
    if (unfinished) this.isInterrupted = turns.hasInterrupted = true
    pass()
  }

  /** A turn that was late can wait for somebody, too, once its server has answered. */
  private forgetLater() {
    clearTimeout(this.forgetting)
    if (this.unfinished && !this.working)
      this.forgetting = setTimeout(() => this.working || this.coming || this.forget(), longestSilence)
  }

  /** A script that has just got its answer goes on before this looks. */
  private endWhenIdle() {
    const isIdle = () => !this.working || this.isLate
    if (isIdle()) setTimeout(() => isIdle() && this.end(), 0)
  }

  /** Does a part of what belongs to the change. */
  async do<Result>(work: () => Promise<Result>): Promise<Result> {
    this.unfinished++
    this.working++
    try {
      await this.comes()
      return await work()
    } finally {
      this.unfinished--
      this.working--
      this.endWhenIdle()
    }
  }

  /** A script begins. Unlike one that goes on, it has nothing from before the others had their turn. */
  catchUp() {
    this.known = this.turns.newest
  }

  /** Fails for scripts of fields that change each other without an end. */
  countCalled() {
    if (++this.called > mostCalled) throw new Error('endlessChanges')
  }

  /** Does a change that a script of the turn calls for: these come one after the other, too. */
  doCalled(work: () => Promise<unknown>): Promise<void> {
    return this.nextCalled(async () => {
      await Promise.race([this.do(work), this.forgotten])
    })
  }

  /** The server is asked: until it answers, no other change has its turn. */
  hold<Answer>(answer: Promise<Answer>): Promise<Answer> {
    this.turns.asked++
    this.working++
    const end = () => {
      this.working--
      this.patience?.renew()
      this.endWhenIdle()
    }
    answer.then(end, end)
    return answer
  }

  /**
   * Follows a script to its end, or until what it waits for can no longer come. Only what it asks the server counts as work, not
   * that it waits.
   */
  async follow<Result>(script: () => Result): Promise<Awaited<Result> | undefined> {
    this.working--
    this.endWhenIdle()
    let end = () => {}
    const isLost = new Promise<undefined>((done) => {
      end = () => done(undefined)
    })
    this.ends.add(end)
    try {
      return await Promise.race([script(), isLost])
    } finally {
      this.ends.delete(end)
      this.working++
    }
  }

  /** Its scripts have waited for an answer that the user has not given. Where one still does, it would wait for ever. */
  loseAnswer() {
    if (this.working || this.coming) return
    for (const end of this.ends) end()
  }
}
