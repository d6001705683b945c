import { useEffect, useState } from 'react'
import { Platform } from 'react-native'

/** How long a window takes to slide away. */
const closing = 600
let closedAt = Number.NEGATIVE_INFINITY

/** Whether a window may open. iOS never shows one that should open while another still slides away. */
export const useWindowTurn = (isWindow: boolean): boolean => {
  const wait = Platform.OS === 'ios' && isWindow ? closedAt + closing - performance.now() : 0
  const [isDue, setDue] = useState(wait <= 0)
  useEffect(() => {
    const timer = isDue ? undefined : setTimeout(() => setDue(true), wait)
    return () => {
      clearTimeout(timer)
      if (isWindow) closedAt = performance.now()
    }
  }, [])
  return isDue
}
