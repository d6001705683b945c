import { useEffect, useReducer, useRef } from 'react'

/** Milliseconds of a frame that rows may take. The others are drawn in the frames after it. */
const share = 2

let isAwaited = false
/** When the first row of this frame was drawn, of those that show another one than before, and of those that were there. */
const started = new Map<boolean, number>()
const waiting = new Set<() => void>()

const nextTurn = () => {
  isAwaited = false
  started.clear()
  const turns = [...waiting]
  waiting.clear()
  for (const draw of turns) draw()
}

/** A frame is over once it was painted: what is drawn at its start and in its last moment counts together. */
const awaitFrame = () => {
  if (isAwaited) return
  isAwaited = true
  requestAnimationFrame(() => setTimeout(nextTurn))
}

const takeTurn = (isOther: boolean) => {
  awaitFrame()
  const now = performance.now()
  if (!started.has(isOther)) started.set(isOther, now)
  return now - started.get(isOther)! < share
}

/**
 * Spreads the drawing of rows over frames, so that scrolling stays smooth however many come at once. Gives the value to
 * draw: until it is its turn that is the one before, or nothing. When a list is loaded anew, its new rows do not wait for
 * those that were there.
 */
export const useDeferredItem = <Value extends { id: string }>(value: Value): Value | undefined => {
  const drawn = useRef<Value>(undefined)
  const [, draw] = useReducer((count: number) => count + 1, 0)
  if (drawn.current !== value && takeTurn(drawn.current?.id !== value.id)) drawn.current = value
  const isLate = drawn.current !== value
  useEffect(() => {
    if (!isLate) return
    waiting.add(draw)
    awaitFrame()
    return () => {
      waiting.delete(draw)
    }
  })
  return drawn.current
}
