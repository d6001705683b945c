import { isOnline } from '@/platform/network'
import { sendOnce } from '@/platform/sendOnce'
import { settings } from '../config'
import { loginUserInfo, setLoginUserInfo } from '../sessionUser'
import type { ServerResponse } from '../types'
import { wordEnded } from '../ui/typing'
import { checkHtml, isRecord, readAnswer } from '../values'
import { decodeAnswer, ecomZInPieces, reqiuestJsonFormat } from './codec'
import { effects } from './effects'
import { addressOf, type RequestEnvelope, type Target } from './envelope'
import { type FailureKind, isIPhone, RequestFailure, unreachable } from './failure'
import { closeHoles } from './holes'
import { withoutSessionKey, withSessionKey } from './sessionKey'

export interface RequestOptions {
  /** The call only reads something for the open screen: leaving the screen cancels it. */
  screenRead?: boolean
  /** Gives the call up when it is aborted, without a word to the user. */
  signal?: AbortSignal
  /** The caller itself shows what went wrong, in its place on the screen. */
  quiet?: boolean
  /** The caller does without an answer that reports an error, and so does the user. */
  errorsPass?: boolean
  /** Milliseconds to wait for the answer; more than usual where a file travels along. */
  patience?: number
  /** Another server than the one in use. */
  address?: string
  /** The command changes something: nothing on the way may send it again by itself. */
  once?: boolean
  /** Without an answer the caller asks in another way: nothing is missing yet. */
  isTry?: boolean
  /** For callers that read lists by their places: a null in one of them stays there. */
  keepsHoles?: boolean
}

const usualPatience = 30_000

const screenReads = new Set<() => void>()

/** The open screen's running reads. Saves and other commands go on, whatever screen is shown. */
export const RequestRef = {
  cancel(): void {
    if (!screenReads.size) return
    // At once, not when the calls end: the next screen shows its own loading sign by then.
    effects.stopLoaders(false)
    for (const cancel of [...screenReads]) cancel()
  },
}

const attempt = async (
  envelope: RequestEnvelope,
  target: Target,
  { screenRead, signal, once, address = addressOf(target), patience = usualPatience }: RequestOptions = {},
): Promise<string> => {
  const controller = new AbortController()
  let kind: FailureKind = 'unreachable'
  const stop = (reason: FailureKind) => () => {
    kind = reason
    controller.abort()
  }
  const cancel = stop('canceled')
  let timer: ReturnType<typeof setTimeout> | undefined
  signal?.addEventListener('abort', cancel)
  if (signal?.aborted) cancel()
  if (screenRead) screenReads.add(cancel)
  try {
    const body = await reqiuestJsonFormat(address, withSessionKey(envelope, address), ecomZInPieces)
    // Not before: a file takes long to pack, and while the app rests nothing is packed.
    timer = setTimeout(stop('timeout'), patience)
    const response = await (once ? sendOnce : fetch)(address, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json;charset=UTF-8' },
      body,
      signal: controller.signal,
    })
    if (kind === 'unreachable') kind = 'cutOff'
    return await response.text()
  } catch {
    // The kind says what happened.
  } finally {
    clearTimeout(timer)
    screenReads.delete(cancel)
  }
  throw kind === 'unreachable' ? unreachable(address) : new RequestFailure(kind)
}

/**
 * While an app rests, an iPhone drops its connections. Each tells of it only when it is used again, and what was sent by it is
 * not sent anew by the phone. It keeps up to four for each server.
 */
const connections = 4
const atOnce = 2000

let unanswered = 0
/** How many calls have got no answer so far: compared before and after, it tells whether something was missing. */
export const unansweredCalls = () => unanswered

/** Posts the envelope and gives the answer's text, whatever the HTTP status. What only reads is asked again. */
const post = async (envelope: RequestEnvelope, target: Target, options: RequestOptions = {}): Promise<string> => {
  const start = performance.now()
  for (let dropped = 0; ; dropped++) {
    try {
      return await attempt(envelope, target, options)
    } catch (failure) {
      const isDropped = (failure as RequestFailure).kind === 'unreachable' && performance.now() - start < atOnce
      if (isDropped && !options.once && dropped < connections && isIPhone) continue
      if ((failure as RequestFailure).kind !== 'canceled' && !options.isTry) unanswered++
      throw failure
    }
  }
}

let changes = 0
/** How many changes the server can have made so far: those without an answer count, too. */
export const possibleChanges = () => changes

/** Whether a change without an answer was made nobody knows: to try again would be the wrong advice. */
const ofChange = ({ kind }: RequestFailure) => new RequestFailure(kind, 'changeAnswerLost')

/** An answer as a record; nothing when it is none, or somebody else's. */
const recordIn = (text: string, { keepsHoles }: RequestOptions = {}): ServerResponse | undefined => {
  try {
    const record = readAnswer(text)
    if (!record?.response || typeof record.response !== 'object') return undefined
    for (const part of keepsHoles ? [] : Object.values(record.response)) {
      // A result of nothing but holes must not be taken for an empty one.
      if (isRecord(part) && Object.values(part).some((item) => item !== null)) closeHoles(part)
    }
    return record
  } catch {
    return undefined
  }
}

const fail = (failure: RequestFailure, tell: boolean, title = failure.message): never => {
  if (tell) {
    effects.stopLoaders(true)
    effects.reportError('requestError', title)
  }
  throw failure
}

/** The end of a call whose answer is no record: a page of a server on the way, or nothing that can be read. */
const failUnread = (answer: string, tellPage: boolean, tell: boolean, { once, isTry }: RequestOptions = {}): never => {
  const failure = new RequestFailure(checkHtml(answer) ? 'errorPage' : 'unreadable')
  // The server behind it has said nothing.
  if (failure.kind === 'errorPage' && !isTry) unanswered++
  if (once) return fail(ofChange(failure), tell)
  return failure.kind === 'errorPage' ? fail(failure, tellPage, answer) : fail(failure, tell)
}

const sentSession = ({ request }: RequestEnvelope): string | undefined => request.sessionid ?? request.sessionId

/** Ends the session that was sent, if it still is the user's: an answer to an earlier one must not sign anybody out. */
export const loseSession = async (sent: string | undefined, text = ''): Promise<never> => {
  await wordEnded()
  if (sent && sent === loginUserInfo?.sessionid) {
    setLoginUserInfo({})
    effects.sessionLost(text)
  }
  throw new RequestFailure('sessionLost', text)
}

/** Sends a command and tells the user when it fails. An answer that reports an error is the caller's to deal with. */
export const request = async (
  envelope: RequestEnvelope,
  target?: Target,
  options: RequestOptions = {},
): Promise<ServerResponse> => {
  const tell = !options.quiet
  // Without a network nothing leaves the device, and nobody has to look whether the change was made.
  const wasOnline = options.once && isOnline()
  const body = await post(envelope, target, options).catch(async (failure: RequestFailure) => {
    const mayArrive = options.once && (failure.kind !== 'unreachable' || (await wasOnline))
    if (mayArrive) changes++
    return fail(mayArrive ? ofChange(failure) : failure, tell && failure.kind !== 'canceled')
  })
  if (options.once) changes++
  const answer = withoutSessionKey(decodeAnswer(body))
  const record = recordIn(answer, options)
  if (!record) return failUnread(answer, tell, tell, options)
  const { status, code, text } = record.response
  const sent = sentSession(envelope)
  if (status === 'error' && code === 'session_unregistred' && sent !== settings.sessionId)
    return loseSession(sent, text)
  // The pattern test is slow on megabytes, and needless on an answer that reports success.
  if (status !== 'success' && tell && !options.errorsPass && checkHtml(answer)) {
    effects.stopLoaders(true)
    effects.reportError('requestError', text ?? '')
    return { response: { error: text, status: 'error', text, code } }
  }
  return record
}

/** The same without a word to the user, except about an error page. A lost session is the caller's matter too. */
export const requestNonAlert = async (
  envelope: RequestEnvelope,
  target?: Target,
  options?: RequestOptions,
): Promise<ServerResponse> => {
  const answer = withoutSessionKey(decodeAnswer(await post(envelope, target, options)))
  return recordIn(answer, options) ?? failUnread(answer, true, false)
}
