import { useEffect, useState } from 'react'
import { globValue } from '@/core/globValue'
import { type AppStateName, appState, onAppState } from '@/platform/appState'

/** The app's state; the calling component draws again when it changes. */
export const AppStateWatcher = (): AppStateName => {
  const [state, setState] = useState(appState)
  useEffect(
    () =>
      onAppState((next) => {
        globValue.appState = next
        setState(next)
      }),
    [],
  )
  return state
}
