/*
 * Makes the showcase reachable in two ways. Loading the module registers its routes and the chat
 * screen as a side effect, so the app can navigate to Showcase; showcasePage instead lets a
 * browser address replace the whole app with one page. Both ways look pages up through pageNamed,
 * and the pages load lazily, which is why they are drawn inside Suspense.
 */
import { type ComponentType, lazy, Suspense, useEffect, useState } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { initLanguage } from '@/core/language'
import { navigationRef } from '@/core/navigationRef'
import { registerRoutes, registerScreens } from '@/core/screens'
import { getDeviceItem } from '@/core/storage'
import { AppStore } from '@/core/store'
import { CloseButton, lazyPart, loadFonts } from '@/core/ui'
import { isOn } from '@/core/values'
import { standAlone } from './alone'
import { ChartExample } from './ChartExample'

const pages: Record<string, ComponentType> = {
  charts: lazy(() => import('./ChartsPage').then(({ ChartsPage }) => ({ default: ChartsPage }))),
  controls: lazy(() => import('./ControlsPage').then(({ ControlsPage }) => ({ default: ControlsPage }))),
  templates: lazy(() => import('./TemplatesPage').then(({ TemplatesPage }) => ({ default: TemplatesPage }))),
}

/**
 * The own-property test keeps a name such as 'constructor' from finding something inherited. A
 * missing name means templates, while an unknown one gives undefined and leaves the choice to the
 * caller.
 */
const pageNamed = (name = 'templates') => (Object.hasOwn(pages, name) ? pages[name] : undefined)

/** Over the app's own screens, in the colours of the company that is signed in. */
const Showcase = ({ route }: { route?: { params?: { page?: string } } }) => {
  // Inside the app an unknown page falls back to templates; showcasePage returns undefined for it
  // instead.
  const Page = pageNamed(route?.params?.page) ?? pages.templates
  return (
    <SafeAreaView style={styles.page}>
      <View style={styles.head}>
        <CloseButton onPress={() => navigationRef.goBack()} />
      </View>
      <Suspense>
        <Page />
      </Suspense>
    </SafeAreaView>
  )
}
const Widgets = lazyPart(() => import('./gallery/WidgetsScreen'))
registerRoutes({ Showcase, EChat: ChartExample, Widgets })
registerScreens({
  name: 'chat',
  fits: ({ chat, isDataView, islayoutChart }) => isOn(chat) && !isOn(isDataView) && !isOn(islayoutChart),
  Body: lazyPart(() => import('./chat/ChatScreen')),
})

/** A browser shows a page of the showcase in place of the app when its address ends in "#showcase/controls". */
export const showcasePage = () => {
  const asked = Platform.OS === 'web' ? /^#showcase(?:\/(\w+))?/.exec(window.location.hash) : undefined
  const Page = asked && pageNamed(asked[1])
  if (!Page) return undefined
  standAlone()
  // Each call creates a new component type, so the result should be kept rather than asked for
  // again during a render, which would remount the page and lose its state.
  return () => {
    const [ready, setReady] = useState(false)
    useEffect(() => {
      const language = getDeviceItem('selectedLanguage').then((code) => initLanguage(code ?? 'mn'))
      // Waits for fonts and language together. finally also runs when one of them fails, so the
      // page does not stay blank.
      void Promise.all([loadFonts(), language]).finally(() => setReady(true))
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

const styles = StyleSheet.create({
  page: { flex: 1 },
  head: { alignItems: 'flex-end' },
})
