import { startTransition, useEffect, useState } from 'react'
import { isTyping } from '@/core/ui'

/** How much of something long is drawn: what fits the screen at once, the rest part by part while nobody waits. */
export const useGrowing = (count: number, first: number, step = first) => {
  const [drawn, setDrawn] = useState(first)
  useEffect(() => {
    if (drawn >= count) return
    const grow = () => {
      if (isTyping()) timer = setTimeout(grow, 100)
      else startTransition(() => setDrawn(drawn + step))
    }
    let timer = setTimeout(grow)
    return () => clearTimeout(timer)
  }, [drawn, count, step])
  return Math.min(drawn, count)
}
