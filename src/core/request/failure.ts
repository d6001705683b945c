import { Platform } from 'react-native'

/** Why a call did not complete. */
export type FailureKind =
  /** The user has left the screen that asked. */
  | 'canceled'
  | 'timeout'
  /** No connection, or it broke before an answer came. */
  | 'unreachable'
  /** The connection broke in the middle of the answer. */
  | 'cutOff'
  /** A page instead of a record: usually a proxy's. */
  | 'errorPage'
  | 'unreadable'
  /** The server no longer knows the session that was sent. */
  | 'sessionLost'
  /** The server answers that it will not. Most callers get such an answer as it is. */
  | 'refused'

/** What the user is told, as dictionary keys and texts. */
const reasons: Record<FailureKind, string> = {
  canceled: 'canceled',
  timeout: 'serverSilent',
  unreachable: 'serverUnreachable',
  cutOff: 'tellServerStaff',
  errorPage: 'requestError',
  unreadable: 'answerUnreadable',
  sessionLost: 'requestError',
  refused: 'requestError',
}

/** What every failed call rejects with. The user has been told already, unless the call was a quiet one. */
export class RequestFailure extends Error {
  readonly kind: FailureKind

  constructor(kind: FailureKind, reason = reasons[kind]) {
    super(reason)
    this.name = 'RequestFailure'
    this.kind = kind
  }
}

/** Nothing when the error is not the request layer's. */
export const failureKind = (error: unknown): FailureKind | undefined =>
  error instanceof RequestFailure ? error.kind : undefined

/** As known from the start: a call can end when nothing else is there any more. */
export const isIPhone = Platform.OS === 'ios'

/** An address that only the network knows in which the device is. */
const inHouse =
  /^https?:\/\/(10\.|192\.168\.|172\.(1[6-9]|2\d|3[01])\.|169\.254\.|(?!localhost\b)[^./:]+([/:]|$)|[^/:]+\.local\b)/i

/** An iPhone lets an app into that network only when its user has allowed it, and never says that they have not. */
export const unreachable = (address: string) =>
  new RequestFailure('unreachable', isIPhone && inHouse.test(address) ? 'localNetworkClosed' : undefined)
