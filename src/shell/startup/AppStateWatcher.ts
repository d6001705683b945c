import { useEffect, useState } from 'react'
import { globValue } from '@/core/globValue'
import { type AppStateName, appState, onAppState } from '@/platform/appState'

/** The app's state; the calling component draws again when it changes. */
export const AppStateWatcher = (): AppStateName => {
  const [state, setState] = useState(appState)
  useEffect(() => {
    const take = (next: AppStateName) => {
      globValue.appState = next
      setState(next)
    }
    // It may have changed since the component was drawn: an iPhone starts every app in the background.
    if (appState() !== state) take(appState())
    return onAppState(take)
  }, [])
  return state
}
