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
  const isWanted = () => !waiting.signal.aborted && isCurrentTicket(ticket)
  try {
    const result = await read(waiting.signal)
    return isWanted() ? { result } : undefined
  } finally {
    if (isWanted()) LoaderModal.hide()
  }
}
