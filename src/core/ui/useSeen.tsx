import { type ReactNode, use, useLayoutEffect, useRef } from 'react'
import { followed } from '../followed'
import { useRoutesAbove } from '../navigationRef'
import { windowContext } from './windowContext'

const isAsked = followed(false)
const InMessage = windowContext(false)

/** What a message says. Windows that open from it lie above it, and no others. */
export const Message = ({ children }: { children: ReactNode }) => {
  useLayoutEffect(() => {
    isAsked.set(true)
    return () => isAsked.set(false)
  }, [])
  return <InMessage.Provider value={true}>{children}</InMessage.Provider>
}

/**
 * Whether a window of the app is to be seen. A page that opens from it, such as the scanner, would lie below: meanwhile it is
 * not there. When it comes, or comes back, it covers no message that nobody has answered yet.
 */
export const useSeen = (isMessage?: boolean): boolean => {
  const isBelowPage = useRoutesAbove(!isMessage)
  const isBelowMessage = isAsked.use()
  const mayCover = use(InMessage) || isMessage
  const isSeen = useRef(false)
  isSeen.current = !isBelowPage && (isSeen.current || mayCover || !isBelowMessage)
  return isSeen.current
}
