import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { globValue } from '@/core/globValue'
import { useLanguage } from '@/core/language'
import { allRoutes } from '@/core/screens'
import { AppStore, updateFloatButton } from '@/core/store'
import type { MenuItem } from '@/core/types'
import { EmptyState, ErrorState, palette } from '@/core/ui'
import { asList } from '@/core/values'
import { startFocus } from '@/platform/focus'
import { retryFirstMenu } from './firstMenu'
import { BusyOverlay, LoadingView } from './Loading'
import { renderMenu } from './MenuGrid'
import { showBottomBar } from './menus'
import { RenderHeader } from './ScreenHeader'

interface Props {
  route: { params?: { menus?: MenuItem[]; menuKey?: string; back?: boolean; failed?: boolean } }
}

/** The menu screen: a page of sections where the menus hold one, else tiles. */
export const BigMenu = ({ route }: Props) => {
  const { LayoutPage } = allRoutes()
  const { menuKey } = route.params ?? {}
  const all = asList<MenuItem>(route.params?.menus)
  const menus = all.filter(({ code }) => !code || String(code) !== String(menuKey))
  const showsPage = !!LayoutPage && menus.length < all.length
  const language = useLanguage()
  useEffect(startFocus, [menuKey])
  useFocusEffect(
    useCallback(() => {
      showBottomBar()
      // Menu screens have no float button.
      AppStore.dispatch(updateFloatButton(undefined))
      if (showsPage) Object.assign(globValue, { wsActiveTab: 0, layout: 1 })
    }, []),
  )
  if (showsPage) return <LayoutPage route={route} />
  return (
    <View role="main" style={styles.screen}>
      <RenderHeader headerTitle={language === 'mn' ? 'Меню' : 'menu'} />
      <View style={{ flex: 1 }}>
        {route.params?.failed ? (
          <ErrorState text="menusNotLoaded" onRetry={retryFirstMenu} />
        ) : !route.params?.menus ? (
          <LoadingView />
        ) : menus.length ? (
          renderMenu(menus)
        ) : (
          <EmptyState text={all.length ? 'pageComing' : 'noData'} />
        )}
        <BusyOverlay />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: palette.ground } })
