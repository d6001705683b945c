import { queue } from './order'

/** A server that does not answer holds a form up no longer than this. */
const longestSilence = 10_000
/** Scripts can ask again and again. */
const longestTurn = 60_000

/** More than any form needs before it comes to rest. */
const mostCalled = 1000

/** What changes a form has its turn, one after the other. */
export class Turns {
  readonly next = queue()
  /** Whose turn it is. */
  now?: Turn
  private last = 0
  /** What happens in the form is numbered as it comes. */
  count() {
    return ++this.last
  }
  /** Somebody goes on later: others may write the same values until then. */
  hasInterrupted = false
}

/**
 * The turn of one change, with all that follows from it. It lasts as long as the app or its server is at work for it. While a
 * script waits for anybody else, the next one has its turn, and the script gets another before it goes on.
 */
export class Turn {
  readonly turns: Turns
  /** How much is at work in it. */
  private working = 0
  /** How many parts of it have not ended. */
  private open = 0
  private readonly nextCalled = queue()
  private called = 0
  private end?: () => void
  /** Begins to wait for the next answer. */
  private expect?: () => void
  private coming?: Promise<void>
  private forgetting?: ReturnType<typeof setTimeout>
  private forget!: () => void
  /** It has waited for somebody else for so long that no save has to wait for it. */
  readonly forgotten = new Promise<void>((done) => {
    this.forget = done
  })
  /** When the change came. What the user has typed since then stays as he has it. */
  readonly since: number
  /** The newest change of which its scripts have read something since they went on. */
  known: number
  /** Others had their turn before this has ended. */
  isInterrupted = false
  /** It took too long, and holds nobody up any more. */
  private isLate = false

  constructor(turns: Turns, since = turns.count()) {
    this.turns = turns
    this.since = this.known = since
  }

  /** Ends when it is its turn; nothing when it is already. */
  comes(): Promise<void> | undefined {
    if (this.end) return undefined
    this.coming ??= new Promise((begin) => {
      void this.turns.next(() => {
        begin()
        return this.begin()
      })
    })
    return this.coming
  }

  private begin() {
    const { turns } = this
    clearTimeout(this.forgetting)
    this.coming = undefined
    turns.now = this
    this.known = this.since
    return new Promise<void>((done) => {
      const giveUp = () => {
        this.isLate = true
        this.end!()
      }
      const ofAll = setTimeout(giveUp, longestTurn)
      let ofAnswer: typeof ofAll
      this.expect = () => {
        clearTimeout(ofAnswer)
        ofAnswer = setTimeout(giveUp, longestSilence)
      }
      this.expect()
      this.end = () => {
        clearTimeout(ofAll)
        clearTimeout(ofAnswer)
        this.expect = undefined
        this.end = undefined
        turns.now = undefined
        if (this.open) this.interrupt()
        done()
      }
      this.endWhenIdle()
    })
  }

  private interrupt() {
    this.isInterrupted = this.turns.hasInterrupted = true
    if (!this.isLate) this.forgetting = setTimeout(this.forget, longestSilence)
  }

  /** Whoever has just got an answer goes on before this looks. */
  private endWhenIdle() {
    const isIdle = () => !this.working || this.isLate
    if (isIdle()) setTimeout(() => isIdle() && this.end?.(), 0)
  }

  /** Does a part of what belongs to the change. */
  async do<Result>(work: () => Promise<Result>): Promise<Result> {
    this.open++
    this.working++
    try {
      await this.comes()
      return await work()
    } finally {
      this.open--
      this.working--
      this.endWhenIdle()
    }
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

  /** The server is asked: until it answers, nobody else has his turn. */
  hold<Answer>(answer: Promise<Answer>): Promise<Answer> {
    this.working++
    const end = () => {
      this.working--
      this.expect?.()
      this.endWhenIdle()
    }
    answer.then(end, end)
    return answer
  }

  /** A script is at work: what it waits for counts, and not that it waits. */
  async follow<Result>(script: () => Result): Promise<Awaited<Result>> {
    this.working--
    this.endWhenIdle()
    try {
      return await script()
    } finally {
      this.working++
    }
  }
}
