import { startTransition, useEffect, useState } from 'react'

/** How much of something long is drawn: what fits the screen at once, the rest part by part while nobody waits. */
export const useGrowing = (count: number, first: number, step = first) => {
  const [drawn, setDrawn] = useState(first)
  useEffect(() => {
    if (drawn >= count) return
    const timer = setTimeout(() => startTransition(() => setDrawn(drawn + step)))
    return () => clearTimeout(timer)
  }, [drawn, count, step])
  return Math.min(drawn, count)
}
