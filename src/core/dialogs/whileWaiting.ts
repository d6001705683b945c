import { isCurrentTicket, screenTicket } from '../screenTicket'
import { LoaderModal } from './LoaderModal'

/** Reads behind the loading sign. Nothing when the user has had enough of waiting, or has left the screen. */
export const whileWaiting = async <Result>(
  read: (signal: AbortSignal) => Promise<Result>,
): Promise<{ result: Result } | undefined> => {
  const ticket = screenTicket()
  const waiting = new AbortController()
  LoaderModal.show(() => {
    LoaderModal.hide()
    waiting.abort()
  })
  const result = await read(waiting.signal)
  if (waiting.signal.aborted || !isCurrentTicket(ticket)) return undefined
  LoaderModal.hide()
  return { result }
}
