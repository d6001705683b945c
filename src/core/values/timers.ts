import { globValue } from '../globValue'

type Timer = ReturnType<typeof setInterval>

const timers = new Set<Timer>()

/** Scripts see which there are. What they write there stops none of the app's others: a number is easily guessed. */
const show = () => {
  globValue.internalFunctions = [...timers]
}

/** Periodic timers that a screen starts outside of its components are named here and end with the screen. */
export const addScreenTimer = (timer: Timer) => {
  timers.add(timer)
  show()
}

export const isScreenTimer = (timer: Timer) => timers.has(timer)

export const stopScreenTimer = (timer: Timer) => {
  if (!timers.delete(timer)) return
  clearInterval(timer)
  show()
}

export const stopInterval = () => {
  for (const timer of timers) clearInterval(timer)
  timers.clear()
  show()
}
