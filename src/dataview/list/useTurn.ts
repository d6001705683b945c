import { useEffect, useReducer, useRef } from 'react'

/** Milliseconds of a frame that rows may take. The others are drawn in the frames after it. */
const share = 2

let started = 0
let frame = 0
const waiting = new Set<() => void>()

const nextTurn = () => {
  frame = 0
  const turns = [...waiting]
  waiting.clear()
  for (const draw of turns) draw()
}

/** A frame is over once it was painted: what is drawn at its start and in its last moment counts together. */
const awaitFrame = () => {
  frame ||= requestAnimationFrame(() => setTimeout(nextTurn))
}

const takeTurn = () => {
  if (!frame) started = performance.now()
  awaitFrame()
  return performance.now() - started < share
}

/**
 * Spreads the drawing of rows over frames, so that scrolling stays smooth however many come at once. Gives the value to
 * draw: until it is its turn that is the one before, or nothing.
 */
export const useTurn = <Value>(value: Value): Value | undefined => {
  const drawn = useRef<Value>(undefined)
  const [, draw] = useReducer((count: number) => count + 1, 0)
  if (drawn.current !== value && takeTurn()) drawn.current = value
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
