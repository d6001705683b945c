import { lazy, Suspense, useEffect, useState } from 'react'
import { Platform } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { AppStore } from '@/core/store'
import { loadFonts } from '@/core/ui'

const pages: Record<string, ReturnType<typeof lazy>> = {
  charts: lazy(() => import('./ChartsPage').then(({ ChartsPage }) => ({ default: ChartsPage }))),
  controls: lazy(() => import('./ControlsPage').then(({ ControlsPage }) => ({ default: ControlsPage }))),
  forms: lazy(() => import('./FormsPage').then(({ FormsPage }) => ({ default: FormsPage }))),
  rows: lazy(() => import('./RowsPage').then(({ RowsPage }) => ({ default: RowsPage }))),
}

const wanted = () => (Platform.OS === 'web' ? /^#showcase\/(\w+)/.exec(window.location.hash)?.[1] : undefined)

/** A browser shows a page of the showcase in place of the app when its address ends in "#showcase/controls". */
export const showcasePage = () => {
  const name = wanted()
  const Page = name && Object.hasOwn(pages, name) ? pages[name] : undefined
  if (!Page) return undefined
  return () => {
    const [ready, setReady] = useState(false)
    useEffect(() => {
      loadFonts().finally(() => setReady(true))
    }, [])
    if (!ready) return null
    return (
      <SafeAreaProvider>
        <Provider store={AppStore}>
          <Suspense>
            <Page />
          </Suspense>
        </Provider>
      </SafeAreaProvider>
    )
  }
}
