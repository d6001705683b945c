import { followers } from './followed'
import { globValue } from './globValue'

const { subscribe, tell } = followers()

/** Notes whether a screen is on its way. */
export const setOpening = (isOpening: boolean): void => {
  globValue.runNextScreen = isOpening || null
  // A screen is left just before the next one opens: nothing has come to rest between the two.
  void Promise.resolve().then(tell)
}

/** Runs it once, as soon as no screen is on its way. What this gives back calls it off. */
export const whenOpened = (follow: () => void): (() => void) => {
  const look = () => {
    if (globValue.runNextScreen) return
    stop()
    follow()
  }
  const stop = subscribe(look)
  look()
  return stop
}
