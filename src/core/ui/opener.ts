import { use, useLayoutEffect } from 'react'
import type { followed } from '../followed'
import { windowContext } from './windowContext'

/** Counts the windows that have opened from this place: they close with it, so it has to wait for them. */
export const OpenerContext = windowContext<ReturnType<typeof followed<number>> | null>(null)

let lastClosed = Number.NEGATIVE_INFINITY
/** A window has closed since then, by the clock of `performance`: what lies below it has just come under the finger. */
export const hasClosedSince = (time: number) => lastClosed >= time

/** For a window: what it has opened from stays as long as it is open. */
export const useOpener = () => {
  const count = use(OpenerContext)
  useLayoutEffect(() => {
    count?.set(count.now() + 1)
    return () => {
      count?.set(count.now() - 1)
      lastClosed = performance.now()
    }
  }, [count])
}

let sheets = 0
/** Somebody chooses, signs or records: nothing may come between. */
export const isInSheet = () => sheets > 0

/** For a window in which somebody does so. */
export const useSheet = () =>
  useLayoutEffect(() => {
    sheets++
    return () => {
      sheets--
    }
  }, [])
