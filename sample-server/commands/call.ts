import type { Channel } from '../channel.ts'
import type { Row } from '../definitions.ts'
import type { Files } from '../files.ts'
import type { Model } from '../model.ts'
import type { Opened } from '../opens.ts'
import { Refusal } from '../protocol/answers.ts'
import type { Store } from '../records/store.ts'
import type { Session, Sessions } from './sessions.ts'

export type Dict = Record<string, any>

/** One command on its way through the server. */
export interface Call {
  command: string
  parameters: Dict
  model: Model
  store: Store
  sessions: Sessions
  files: Files
  channel: Channel
  /** The signed-in user; absent for calls with the built-in session. */
  session?: Session
  sessionId: string
  /** Where the client reached the server: "http://localhost:8080". */
  origin: string
  /** Company whose server this is, by the first part of the path; "" is the main one. */
  tenant: string
  language: string
}

/** The members of `response` beside `status`. */
export type Reply = { result?: unknown } & Dict

export interface Command {
  /** Who may send it: everybody, also with the built-in session; a session that has not chosen its branch; a user at work. */
  for: 'everybody' | 'session' | 'user'
  run: (call: Call) => Reply
}
export type Commands = Record<string, Command>

export const userOf = (call: Call): Row => {
  if (!call.session?.userid) throw new Refusal('Системд нэвтэрнэ үү')
  return call.store.all('SELECT * FROM user WHERE id = ?', call.session.userid)[0]
}

/** Stands for every area in the rights of a user. */
const everyArea = '*'

const may = (call: Call, area: string, right: 'sees' | 'edits') =>
  !!call.session?.key &&
  String(call.session.key[right])
    .split(' ')
    .some((open) => open === area || open === everyArea)

export const mayEdit = (call: Call, area: string) => may(call, area, 'edits')

/** A user who may only look gets the way to no form that changes something. */
export const mayOpen = (call: Call, { area, right }: Opened) => right === 'nothing' || may(call, area, right)

export const demand = (call: Call, area: string, right: 'sees' | 'edits', what: string) => {
  if (!may(call, area, right))
    throw new Refusal(right === 'sees' ? `"${what}" харах эрхгүй байна` : `"${what}" өөрчлөх эрхгүй байна`)
}
