import { useRef } from 'react'

/**
 * In milliseconds, between two signs: no fingers are so fast for a whole code. A slow device takes longer to draw each: there a
 * scanner counts as fingers, and not the other way round.
 */
const pauseOfScanner = 50
/** Fewer signs are no code. */
const shortestCode = 6

/**
 * A scanner types a whole code at once, with Enter behind it: the next one is no part of that. `id`: lists draw other rows with
 * the same boxes.
 */
export const useScanned = (id: string) => {
  const burst = useRef({ signs: 0, at: 0 })
  const scanned = useRef<string>(undefined)
  const isGoingOn = () => Date.now() - burst.current.at < pauseOfScanner
  return {
    /** Whether what was typed last is a scanner's. */
    isScanned: scanned.current === id,
    /** Some scanners hand over all of a code as one. */
    noteSigns: (count: number) => {
      burst.current = { signs: (isGoingOn() ? burst.current.signs : 0) + Math.max(1, count), at: Date.now() }
      scanned.current = undefined
    },
    /** Whether the Enter behind that text is the scanner's. */
    noteEnter: (text: string) => {
      const { signs } = burst.current
      const isOfScanner = isGoingOn() && signs >= shortestCode
      // A busy device hands over the end of a sentence as fast. Codes that were joined by mistake are none, and go together.
      if (isOfScanner && (signs >= text.length || !text.includes(' '))) scanned.current = id
      return isOfScanner
    },
  }
}
