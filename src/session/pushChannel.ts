import { url } from '@/core/config'
import { globValue } from '@/core/globValue'
import { isSignedIn, loginUserInfo } from '@/core/sessionUser'
import type { Dict } from '@/core/types'
import { isOn, isRecord, readAnswer } from '@/core/values'
import type { PushMessage } from '@/platform/push'
import { onSessionEnd } from './end'

/** The connection over which the server opens forms on this device, while it is open. */
export const pushChannel: { socket?: Pick<WebSocket, 'send'> } = {}

interface Orders {
  /** The server wants this process form over the screen. Its id can be a code. */
  openForm(order: { processId: unknown; processParam?: string; isClose?: string }): void
  closeForm(): void
  /** A notice for a page, which no push service reaches. */
  notice(message: PushMessage): void
}
let orders: Orders = { openForm() {}, closeForm() {}, notice() {} }
export const installPushOrders = (given: Orders) => {
  orders = given
}

const receive = (text: unknown) => {
  let frame: Dict
  try {
    frame = readAnswer(String(text))
  } catch {
    return
  }
  if (frame?.type !== 'api_send_one_user' || !isRecord(frame.data)) return
  const { type, processId, processParam, isClose } = frame.data as Dict
  if (type === 'call_process' && processId) orders.openForm({ processId, processParam, isClose })
  if (type === 'hide_popup') orders.closeForm()
  if (type === 'notification' && isRecord(frame.data.data)) orders.notice({ data: frame.data.data })
}

const shortest = 1000
const longest = 60_000
/** How long an unbroken connection makes the next pause a short one again. */
const steady = 10_000

let current: WebSocket | undefined
let retry: ReturnType<typeof setTimeout> | undefined
let pause = shortest

const closePushSocket = () => {
  clearTimeout(retry)
  retry = undefined
  const closing = current
  current = undefined
  pushChannel.socket = undefined
  closing?.close()
}

const connect = () => {
  const { id, name = '' } = loginUserInfo!
  const who = `room=10&userid=${encodeURIComponent(String(id))}&name=${encodeURIComponent(name)}`
  const socket = new WebSocket(`${url.pushUrl.replace(/\/$/, '')}/wsapp/?${who}`)
  let openedAt: number | undefined
  current = socket
  socket.onopen = () => {
    if (current !== socket) return
    openedAt = Date.now()
    pushChannel.socket = socket
    socket.send(JSON.stringify({ type: 'login', data: { hasAudioDevice: true, hasVideoDevice: true } }))
  }
  socket.onmessage = ({ data }) => {
    if (current === socket) receive(data)
  }
  // After an error, this comes too.
  socket.onclose = () => {
    if (current !== socket) return
    current = undefined
    pushChannel.socket = undefined
    if (openedAt !== undefined && Date.now() - openedAt > steady) pause = shortest
    // Not all at once: after a restart of the server every phone of the company comes back.
    retry = setTimeout(openPushSocket, pause * (0.5 + Math.random() / 2))
    pause = Math.min(longest, pause * 2)
  }
}

/**
 * Opens the channel for the signed-in user, if the company uses it. It comes back by itself after a loss; one that only
 * looks open, as after a night in the pocket, is nothing that the app could tell: it is replaced whenever this is called.
 */
export const openPushSocket = () => {
  closePushSocket()
  if (!isOn(globValue.customerConfig?.isusemobilechat)) return
  if (!url.pushUrl || !isSignedIn() || !loginUserInfo?.id) return
  try {
    connect()
  } catch (error) {
    console.log('The push channel cannot be opened:', (error as Error).message)
  }
}

onSessionEnd(closePushSocket)
