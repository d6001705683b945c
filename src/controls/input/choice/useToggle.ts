import { useLayoutEffect, useRef } from 'react'

/** In milliseconds: nobody sees a change and answers it so fast. */
export const glance = 300

/**
 * A press turns over what the user has seen. What a script has changed a moment before stays: a dose that is ticked because
 * it was typed would be taken back by the hand that was to tick it. `id`: lists draw other rows with the same boxes.
 */
export const useToggle = (id: string, on: boolean, turn: () => void) => {
  const seen = useRef({ id, on, at: Number.NEGATIVE_INFINITY })
  useLayoutEffect(() => {
    if (seen.current.id !== id) seen.current = { id, on, at: Number.NEGATIVE_INFINITY }
    else if (seen.current.on !== on) seen.current = { id, on, at: performance.now() }
  }, [id, on])
  return () => {
    if (performance.now() - seen.current.at < glance) return
    seen.current.on = !on
    turn()
  }
}
