import { useFocusEffect, useIsFocused } from '@react-navigation/native'
import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { RenderComponent } from '@/controls/display'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { screenTicket } from '@/core/screenTicket'
import { AppStore, loaderStartAction, useSlice } from '@/core/store'
import type { Dict } from '@/core/types'
import { Button, EmptyState, ErrorState, Guard, palette } from '@/core/ui'
import { type TabItem, WorkspaceTabs } from '@/pages'
import { startFocus } from '@/platform/focus'
import { forgetMetadata } from '@/session'
import { BusyOverlay, LoadingView } from './Loading'
import { callData } from './loadScreen'
import { showBottomBar } from './menus'
import { RenderHeader } from './ScreenHeader'
import { useScreenPhase } from './screenPhase'

const ground = ({ jsonConfig, widget }: Dict) =>
  jsonConfig?.bodyStyle?.backgroundColor || widget?.bodyStyle?.backgroundColor || palette.ground

/** The screen that was asked for last. Android can make the app's root anew: its page comes again, its screen is there. */
let asked = ''

let lastKey = 0

/** Every screen of metadata but the menus. It loads its item once; from then on it draws what is published. */
export const Home = ({ route }: { route: { key?: string; params?: Dict } }) => {
  const { item, json, from, criteriaDefualt, ticket, back } = route.params ?? {}
  const phase = useScreenPhase()
  const { config: published, expression } = useSlice('configExpressionReducer')
  const { data, aggregateData } = useSlice('dataReducer')
  const { headerTitle } = useSlice('headerReducerTitle')
  useLanguage()
  // A tab that was pressed meanwhile has taken a ticket of its own.
  const load = () => void callData(item, json, from, criteriaDefualt, screenTicket())
  const openTab = (tab: TabItem) => {
    AppStore.dispatch(loaderStartAction())
    return callData(tab, tab.selectedItem, 'tab')
  }
  const loadAnew = () => {
    forgetMetadata(item)
    load()
  }
  useEffect(() => {
    const screen = `${route.key} ${ticket}`
    if (back || asked === screen) return
    asked = screen
    void callData(item, json, from, criteriaDefualt, ticket)
    startFocus()
  }, [ticket])

  useFocusEffect(showBottomBar)

  // Tabs lie in one place: no body goes on with what it has shown for the one before.
  const key = useMemo(() => ++lastKey, [ticket, published])

  // The screen that slides away still shows what it was, not what is loaded for the next.
  const focused = useIsFocused()
  const drawn = useRef<ReactNode>(null)
  if (!focused) return drawn.current

  const config: Dict = (phase === 'shown' && published) || {}
  const known = headerTitle || (phase === 'shown' ? '' : item?.translatedname || item?.name)
  const title = known || (phase === 'failed' ? 'error' : '')
  drawn.current = (
    <View role="main" style={[styles.screen, { backgroundColor: ground(config) }]}>
      <HeaderBlock>
        <RenderHeader config={config} headerTitle={title} color={config.widget?.headerTitleStyle?.color} />
        <WorkspaceTabs mainConfig={config} open={openTab} />
      </HeaderBlock>
      {phase === 'loading' ? <LoadingView /> : null}
      {phase === 'failed' || config.isFailedTab ? <ErrorState text={config.failedText} onRetry={load} /> : null}
      {phase === 'nothing' ? (
        <EmptyState>
          <Button kind="secondary" icon="redo" title={translate('retry')} onPress={loadAnew} />
        </EmptyState>
      ) : null}
      {phase === 'shown' && !config.isFailedTab ? (
        <View style={{ flex: 1 }}>
          <Guard key={key} instead={() => <ErrorState text="screenBroken" onRetry={loadAnew} />}>
            <RenderComponent
              config={config}
              value={data}
              aggregateData={aggregateData}
              expression={expression}
              screenKey={config.metadataid}
            />
          </Guard>
          <BusyOverlay />
        </View>
      ) : null}
    </View>
  )
  return drawn.current
}

/** Bodies subtract its height from the window's. */
const HeaderBlock = ({ children }: { children: ReactNode }) => (
  <View
    onLayout={({ nativeEvent }) => {
      globValue.allHeaderHeight = nativeEvent.layout.height + (globValue.statusbarHeight ?? 0)
    }}
  >
    {children}
  </View>
)

const styles = StyleSheet.create({ screen: { flex: 1 } })
