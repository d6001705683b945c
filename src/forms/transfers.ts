import { followers } from '@/core/followed'
import { isSameRow, type RowIdentity } from '@/core/values'
import type { Sending } from '@/platform/sendForm'
import type { RunningWork } from './running'
import { forEachForm } from './session'

/** The server does not want the file, and says why. */
export class Refused extends Error {}

/** Ends when the files that were chosen before this one have come or failed; false when this one is wanted no more. */
export type FileTurn = () => Promise<boolean>

/** A file on its way to the server, or one that did not arrive. */
export interface Transfer {
  readonly id: number
  readonly name: string
  /** The local address of a picture. */
  readonly picture?: string
  /** Where the user has added it, by now: a field's test id, or a group's path. */
  readonly at: () => string
  /** The row for which it is. */
  readonly row?: RowIdentity
  /** The part that has gone, from 0 to 1. */
  readonly share: number
  readonly failed: boolean
  /** What the server has against it. */
  readonly reason?: string
  /** Gives it up: nothing of it stays in the form. */
  readonly stop: () => void
  readonly again: () => void
}

type About = Pick<Transfer, 'name' | 'picture' | 'at' | 'row'>

let lastId = 0

/** The files that an open form is sending. A save waits for them, and does not go without those that have failed. */
export class Transfers {
  private list: readonly Transfer[] = []
  private readonly followers = followers()
  private readonly work: RunningWork
  private readonly publish: () => void

  /** `publish` tells the form's fields that a file has begun, ended or failed to come. */
  constructor(work: RunningWork, publish: () => void) {
    this.work = work
    this.publish = publish
  }

  now = () => this.list
  subscribe = this.followers.subscribe
  private set(list: readonly Transfer[]) {
    const isOther = list.length !== this.list.length || list.some(({ failed }, at) => failed !== this.list[at].failed)
    this.list = list
    this.followers.tell()
    if (isOther) this.publish()
  }
  private change(id: number, change: Partial<Transfer>) {
    this.set(this.list.map((each) => (each.id === id ? { ...each, ...change } : each)))
  }

  isAt(place: string) {
    return this.toField(place).length > 0
  }

  /** Whether the row waits for files, of those that were sent `since` then. */
  isFor(wanted: RowIdentity, since = 0) {
    return this.list.some(({ id, row }) => isSameRow(row, wanted) && id > since)
  }

  /** The files that are on their way there. */
  toField(place: string) {
    return this.list.filter(({ at }) => at() === place)
  }

  /** The row is gone, or what was done with it since then: nobody waits for these files any more. */
  stopFor(gone: RowIdentity, since = 0) {
    for (const { id, row, stop } of this.list) if (isSameRow(row, gone) && id > since) stop()
  }

  get last() {
    return lastId
  }

  get failed() {
    return this.list.filter(({ failed }) => failed)
  }

  get isSending() {
    return this.list.some(({ failed }) => !failed)
  }

  /** The form is left: what is still on its way belongs to nobody. */
  stopAll() {
    for (const transfer of this.list) transfer.stop()
  }

  /** Sends a file by `send`, which fails when it did not arrive. Ends when the first try has; gives the transfer if that failed. */
  async add(about: About, send: (sending: Sending) => Promise<unknown>): Promise<Transfer | undefined> {
    const id = ++lastId
    let asking = new AbortController()
    const remove = () => this.set(this.list.filter((each) => each.id !== id))
    const attempt = async () => {
      const { signal } = asking
      this.change(id, { failed: false, reason: undefined, share: 0 })
      try {
        await send({ signal, onProgress: (share) => this.change(id, { share }) })
        remove()
      } catch (error) {
        const reason = error instanceof Refused ? error.message : undefined
        if (!signal.aborted) this.change(id, { failed: true, reason })
      }
    }
    const start = () => this.work.track(attempt)
    const stop = () => {
      asking.abort()
      remove()
    }
    const again = () => {
      asking = new AbortController()
      void start()
    }
    this.set([...this.list, { ...about, id, share: 0, failed: false, stop, again }])
    await start()
    return this.list.find((each) => each.id === id)
  }
}

export const transfersOf = forEachForm(({ work, values }) => new Transfers(work, () => values.publish()))
