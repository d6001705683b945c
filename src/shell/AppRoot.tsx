import { NavigationContainer } from '@react-navigation/native'
import { useEffect, useLayoutEffect, useState } from 'react'
import { Platform } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { globValue } from '@/core/globValue'
import { enterRoot, firstPages, leaveRoot, navigationRef } from '@/core/navigationRef'
import { setLocalStorage } from '@/core/storage'
import { AppStore } from '@/core/store'
import { ErrorState, endTyping, Guard } from '@/core/ui'
import { showTooltips } from '@/platform/tooltips'
import { appTouched } from '@/platform/windows'
import {
  clearCasheGlob,
  DeepLinkingConfig,
  endViewTime,
  openPushSocket,
  sendAttendance,
  useUpdateRequired,
  watchWhenAllowed,
} from '@/session'
import './account'
import { installShell, startUp } from './install'
import { MainDrawer } from './routes'
import { AppStateWatcher, ModalHost, StartupSplash, UpdateScreen } from './startup'

installShell()
showTooltips()

/** What the app does when the user leaves it and comes back. */
const useAppStateEffects = () => {
  const state = AppStateWatcher()
  useEffect(() => {
    if (state !== 'active') {
      globValue.writeLogRequestSent = null
      if (globValue.timerRemaininValue) setLocalStorage('timerRemaininValue', globValue.timerRemaininValue)
      return
    }
    openPushSocket()
    void sendAttendance()
    watchWhenAllowed().catch(() => {})
    endViewTime()
  }, [state])
}

/** What the server has sent may be the reason: it is asked for again. */
const startAnew = () => void clearCasheGlob(true, true)

let starting: Promise<void> | undefined
let hasStarted = false

const App = () => {
  // Android can take the root away and make another one: the app goes on where it was.
  const [checkingUpdate, setCheckingUpdate] = useState(!hasStarted)
  const [started, setStarted] = useState(hasStarted)
  const [pages] = useState(firstPages)
  const updateRequired = useUpdateRequired()
  useAppStateEffects()
  useEffect(() => {
    starting ??= startUp()
    void starting.finally(() => {
      // `npm run bench` reads how long the splash is needed.
      performance.mark?.('app-started')
      hasStarted = true
      setStarted(true)
    })
  }, [])
  // Before anything of it goes.
  useLayoutEffect(
    () => () => {
      endTyping()
      leaveRoot()
    },
    [],
  )
  return (
    <SafeAreaProvider onTouchStart={appTouched}>
      {started && updateRequired ? (
        <UpdateScreen />
      ) : checkingUpdate || !started ? (
        <StartupSplash setCheckingUpdate={setCheckingUpdate} />
      ) : (
        <Guard instead={() => <ErrorState text="screenBroken" onRetry={startAnew} />}>
          <Provider store={AppStore}>
            <NavigationContainer
              ref={navigationRef}
              initialState={pages}
              onReady={enterRoot}
              linking={DeepLinkingConfig}
              documentTitle={{ enabled: false }}
            >
              <ModalHost />
              <MainDrawer />
            </NavigationContainer>
          </Provider>
        </Guard>
      )}
    </SafeAreaProvider>
  )
}

/** An iPhone that wakes the app for a work area makes its root, too: nothing starts before somebody looks at it. */
export const AppRoot = () => {
  const isAsleep = AppStateWatcher() === 'background' && Platform.OS === 'ios'
  const [isAwake, setAwake] = useState(!isAsleep)
  useEffect(() => {
    if (!isAsleep) setAwake(true)
  }, [isAsleep])
  return isAwake ? <App /> : null
}
