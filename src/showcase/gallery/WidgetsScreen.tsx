import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { RenderComponent } from '@/controls/display'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { AppStore, childMenuAction, setConfigAction, setHeaderTitleAction, setMainData, useSlice } from '@/core/store'
import type { Dict, ScreenConfig } from '@/core/types'
import { ErrorState, Guard, Icon, Press, palette, shadow, space, touch } from '@/core/ui'
import { asList, isOn } from '@/core/values'
import { type DataViewConfig, openListSession, sessionOf } from '@/dataview'
import { toggleDrawer } from '@/shell/drawer'
import { setHistoryArr } from '@/shell/history'
import { showFirstMenus, sideMenus } from '@/shell/menus'
import { RenderHeader } from '@/shell/ScreenHeader'
import { ALL_WIDGETS } from './catalogue'

/** The whole catalogue becomes the side menu, and its first entry the screen. */
export const selectWidgets = () => {
  globValue.sideMenuActiveIndex = ''
  AppStore.dispatch(childMenuAction(ALL_WIDGETS))
  AppStore.dispatch(setMainData('2', ALL_WIDGETS[0]?.data))
  AppStore.dispatch(setConfigAction(ALL_WIDGETS[0]?.config))
}

/** Forms with a title bar of their own have no way to the side menu. */
const hidesMenu = ({ widget }: ScreenConfig) => !!widget?.customHeader

/** A list is opened as one that the server brings: it can be narrowed, and its rows ticked. */
const openList = (config: ScreenConfig, rows: Dict[]) => {
  if (!isOn(config.isDataView) || sessionOf(config)) return
  const source = { keyOf: () => undefined, page: async () => rows }
  openListSession(config as DataViewConfig, {}, source, rows)
}

/** One sample at a time, drawn as a company's own screen would be; the side menu leads to the others. */
const WidgetsScreen = () => {
  const { config = {} } = useSlice('configExpressionReducer')
  const { data } = useSlice('dataReducer')
  useLanguage()
  useEffect(() => {
    selectWidgets()
    return () => {
      if (sideMenus() !== ALL_WIDGETS) return
      // Below lies the first screen, and none of those that were open before.
      showFirstMenus()
      setHistoryArr([])
    }
  }, [])
  const entry = ALL_WIDGETS.find((each) => each.config === config)
  useEffect(() => {
    AppStore.dispatch(setHeaderTitleAction(entry?.config.title ?? ''))
  }, [entry])
  // What was open before is still published when the gallery opens.
  if (!entry) return null
  openList(config, asList<Dict>(entry.data))
  return (
    <View role="main" style={styles.screen}>
      <RenderHeader config={config} headerTitle={config.title} color={config.widget?.headerTitleStyle?.color} />
      <Guard key={ALL_WIDGETS.indexOf(entry)} instead={() => <ErrorState text="screenBroken" />}>
        <RenderComponent config={config} value={data} screenKey="1111" />
      </Guard>
      {hidesMenu(config) ? (
        <Press label={translate('menu')} style={styles.menu} onPress={toggleDrawer}>
          <Icon name="bars" size={18} color={palette.ink} />
        </Press>
      ) : null}
    </View>
  )
}

export default WidgetsScreen

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.card },
  menu: {
    position: 'absolute',
    left: space.l,
    bottom: space.l,
    width: touch + space.xs,
    height: touch + space.xs,
    borderRadius: touch,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.card,
    ...shadow.raised,
  },
})
