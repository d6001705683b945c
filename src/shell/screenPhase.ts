import { useSyncExternalStore } from 'react'

/** What stands in the open screen's place: a sign that it loads, the screen itself, that it failed, or that there is none. */
export type ScreenPhase = 'loading' | 'shown' | 'failed' | 'nothing'

let current: ScreenPhase = 'loading'
const listeners = new Set<() => void>()

export const screenPhase = (): ScreenPhase => current
export const setScreenPhase = (phase: ScreenPhase) => {
  current = phase
  for (const changed of listeners) changed()
}

const subscribe = (changed: () => void) => {
  listeners.add(changed)
  return () => {
    listeners.delete(changed)
  }
}
export const useScreenPhase = () => useSyncExternalStore(subscribe, screenPhase)
