/*
 * Keeps sessions in a table of the store, so they are shared by whatever opens the same data. A
 * session starts without a key, gets one through choose, and has its time of use renewed by each
 * find. Opening deletes the rows that have gone unused for more than a day.
 */
import { randomUUID } from 'node:crypto'
import type { Row, Value } from '../definitions.ts'
import type { Store } from '../records/store.ts'

export interface Session {
  id: string
  userid: Value
  /** The branch that the user works in, once chosen. */
  key?: Row
}
export type Sessions = ReturnType<typeof openSessions>

/**
 * In milliseconds, 86,400,000, the unit of Date.now() that the used column holds.
 */
const day = 24 * 3600 * 1000

/** Sessions outlive a restart of the server and end after a day without use. */
export const openSessions = (store: Store) => {
  store.run('CREATE TABLE IF NOT EXISTS "#session" (id TEXT PRIMARY KEY, userid INTEGER, keyid INTEGER, used INTEGER)')
  store.run('DELETE FROM "#session" WHERE used < ?', Date.now() - day)
  return {
    start(userid: Value) {
      const id = randomUUID()
      store.run('INSERT INTO "#session" VALUES (?, ?, NULL, ?)', id, userid, Date.now())
      return id
    },
    find(id: string): Session | undefined {
      const [row] = store.all('SELECT * FROM "#session" WHERE id = ?', id)
      if (!row) return undefined
      store.run('UPDATE "#session" SET used = ? WHERE id = ?', Date.now(), id)
      // Read afresh on each lookup, so a changed key row counts from the next call. Before choose,
      // keyid is null and key stays undefined.
      const key = row.keyid ? store.all('SELECT * FROM userkey WHERE id = ?', row.keyid)[0] : undefined
      return { id, userid: row.userid, key }
    },
    choose: (id: string, keyid: Value) => void store.run('UPDATE "#session" SET keyid = ? WHERE id = ?', keyid, id),
    endAll: () => void store.run('DELETE FROM "#session"'),
    end: (id: string) => void store.run('DELETE FROM "#session" WHERE id = ?', id),
  }
}
