import { AppState } from 'react-native'

export type AppStateName = 'active' | 'background' | 'inactive'

export const appState = (): AppStateName => (AppState.currentState as AppStateName) ?? 'active'

/** "inactive" comes on iPhones only. */
export const onAppState = (changed: (state: AppStateName) => void): (() => void) => {
  const subscription = AppState.addEventListener('change', (state) => changed(state as AppStateName))
  return () => subscription?.remove()
}
