import { useEffect, useState } from 'react'

/** The time by the clock, a few times a second, for as long as it is asked for. */
export const useNow = (active = true, interval = 250) => {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!active) return
    const timer = setInterval(() => setNow(Date.now()), interval)
    return () => clearInterval(timer)
  }, [active, interval])
  return now
}

/** Whole seconds until a moment; 0 when it has passed. */
export const useSecondsUntil = (end: number) => {
  const [over, setOver] = useState(false)
  const left = Math.max(0, Math.ceil((end - useNow(!over)) / 1000))
  if (over !== (left === 0)) setOver(left === 0)
  return left
}
