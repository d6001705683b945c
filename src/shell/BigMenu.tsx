import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { isLocked } from '@/core/dialogs'
import { globValue, setValues } from '@/core/globValue'
import { useLanguage } from '@/core/language'
import { AppStore, setMenuChanged, updateFloatButton } from '@/core/store'
import type { MenuItem } from '@/core/types'
import { EmptyState, ErrorState, palette } from '@/core/ui'
import { asList } from '@/core/values'
import { LayoutPage, leftPage, OpenPage } from '@/pages'
import { startFocus } from '@/platform/focus'
import { publicMenu } from '@/session'
import { retryFirstMenu } from './firstMenu'
import { BusyOverlay, LoadingView } from './Loading'
import { renderMenu } from './MenuGrid'
import { menuSplit, setMenus, showBottomBar, showMenus } from './menus'
import { RenderHeader } from './ScreenHeader'
import { setScreenPhase } from './screenPhase'

interface Props {
  /** `page`: opened by itself; else the menus, of which one can be the page to begin with. */
  route: { params?: { page?: MenuItem; menus?: MenuItem[]; menuKey?: string; back?: boolean; failed?: boolean } }
}

/** The menus that a page brings stand beside it, and then beside the first screen, too: there, those of a locked page are none. */
const showPageMenus = (page: MenuItem, menu: MenuItem) => {
  setMenus(menu, !isLocked(page))
  // The page is open, and none of them.
  showMenus({ ...menuSplit(), sideActive: '', bottomActive: '' })
  AppStore.dispatch(setMenuChanged(false))
}

/** A page of sections. Coming back, the user finds it as it was left. */
const PageScreen = ({ menu }: { menu: MenuItem }) => {
  const [page] = useState(() => leftPage(menu) ?? new OpenPage(menu, (brought) => showPageMenus(menu, brought)))
  const { phase, sections, title } = page.useState()
  useEffect(() => {
    // The page is the screen now, and none of the lists and forms on it.
    setValues({
      wsActiveTab: 0,
      layout: 1,
      mainConfig: undefined,
      data: undefined,
      expression: undefined,
    })
    setScreenPhase('shown')
    if (globValue.isReloadLayout) void page.refresh(true)
    globValue.isReloadLayout = undefined
    void page.open()
  }, [page])
  const headerShow = sections[0]?.load?.config.widget?.headerShow
  return (
    <View role="main" style={styles.screen}>
      <RenderHeader
        config={{ widget: { headerShow } }}
        headerTitle={
          [menu.translatedname, menu.name, title].find((name) => !!name && name !== menu.code) ??
          (phase === 'failed' ? 'error' : undefined)
        }
        onRefresh={() => void page.refresh()}
      />
      <View style={{ flex: 1 }}>
        <LayoutPage page={page} />
        <BusyOverlay />
      </View>
    </View>
  )
}

/** The menu screen: a page of sections where the menus hold one, else tiles. */
export const BigMenu = ({ route }: Props) => {
  // An app without sign-in starts here.
  const shown = route.params ?? publicMenu
  const { menuKey, failed } = shown
  const menus = asList<MenuItem>(shown.menus)
  // A locked one opens by its tile, which asks for the password.
  const page =
    shown.page ?? menus.find((menu) => !!menu.code && String(menu.code) === String(menuKey) && !isLocked(menu))
  const language = useLanguage()
  useEffect(startFocus, [menuKey])
  useFocusEffect(
    useCallback(() => {
      showBottomBar()
      // Menu screens have no float button.
      AppStore.dispatch(updateFloatButton(undefined))
    }, []),
  )
  if (page) return <PageScreen key={page.metadataid ?? page.actionmetadataid} menu={page} />
  return (
    <View role="main" style={styles.screen}>
      <RenderHeader headerTitle={language === 'mn' ? 'Меню' : 'menu'} />
      <View style={{ flex: 1 }}>
        {failed ? (
          <ErrorState text="menusNotLoaded" onRetry={retryFirstMenu} />
        ) : !shown.menus ? (
          <LoadingView />
        ) : menus.length ? (
          renderMenu(menus)
        ) : (
          <EmptyState />
        )}
        <BusyOverlay />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: palette.ground } })
