import { useDrawerStatus } from '@react-navigation/drawer'
import { Fragment, type ReactNode, useEffect, useRef, useState } from 'react'
import { type HostInstance, Platform, ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Colors, Fonts, settings, url } from '@/core/config'
import { unlocked } from '@/core/dialogs'
import { globValue, setValues } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { pushRoute, replaceRoute } from '@/core/navigationRef'
import { activeUserKeyId, isSignedIn, loginUserInfo } from '@/core/sessionUser'
import { AppStore, setConfigAction, setMainData, useSlice } from '@/core/store'
import type { MenuItem } from '@/core/types'
import { Icon, Press, palette, radius, Spinner, sidewaysIsOurs, space, Txt, textOn, useTurning } from '@/core/ui'
import { asList, checkTypeAndTranslate, isOn } from '@/core/values'
import { borrowFocus } from '@/platform/focus'
import { getChildMenu } from '@/session'
import { BranchPicker } from './BranchPicker'
import { exitApp } from './back'
import { closeDrawer } from './drawer'
import { goHome } from './firstMenu'
import { useHistoryArr } from './history'
import { isFolder } from './items'
import { leaveAll } from './leaving'
import { menuIcon } from './MenuPicture'
import { sideMenus } from './menus'
import { openGallery, openMenu } from './openMenu'
import { SideMenuHeader } from './SideMenuHeader'

interface ItemProps {
  label: unknown
  icon?: string
  active?: boolean
  color?: string
  /** Below another entry. */
  inner?: boolean
  /** What comes after the label. */
  end?: ReactNode
  testID?: string
  onPress: () => void
}

export const DrawerItemC = ({ label, icon, active, color = palette.ink, inner, end, testID, onPress }: ItemProps) => {
  const ink = active ? textOn(Colors.DEFAULT_COLOR) : color
  return (
    <Press
      testID={testID}
      aria-current={active ? 'page' : undefined}
      style={[styles.item, inner && styles.inner, active && { backgroundColor: Colors.DEFAULT_COLOR }]}
      onPress={onPress}
    >
      <Icon
        name={icon}
        size={inner ? 15 : 18}
        color={active ? ink : color === palette.ink ? palette.soft : color}
        style={styles.icon}
      />
      <Txt numberOfLines={2} style={[styles.label, { color: ink }]}>
        {checkTypeAndTranslate(label, translate) as string}
      </Txt>
      {end}
    </Press>
  )
}

interface Expanded {
  id?: string
  /** The sub-menus; absent while they are on their way. */
  data?: MenuItem[]
  owner?: string
}

/** For those who set up a company's screens. */
const examples = [
  {
    label: 'E-Charts',
    icon: 'chart-bar',
    open: () =>
      leaveAll(() => {
        setValues({ layoutConfig: {}, sideMenuActiveIndex: 0 })
        replaceRoute('EChat')
      }),
  },
  { label: 'Widgets', icon: 'layer-group', open: openGallery },
]

/** The drawer: who is signed in, the branch, the menus of the open level. */
export const SideMenu = () => {
  const [last, setExpanded] = useState<Expanded>({})
  // Another user, or the same one in another branch, has other menus there.
  const owner = [loginUserInfo?.sessionid, activeUserKeyId()].join()
  const expanded = last.owner === owner ? last : {}
  const insets = useSafeAreaInsets()
  useSlice('menuReducer')
  useSlice('mainReducer')
  useHistoryArr()
  useLanguage()
  const isOpen = useDrawerStatus() === 'open'
  const panel = useRef<HostInstance>(null)
  useEffect(() => {
    if (!isOpen || Platform.OS !== 'web') return
    // The Tab key goes on inside the menu.
    const giveBack = borrowFocus()
    panel.current?.focus()
    return giveBack
  }, [isOpen])
  const turning = useTurning((by) => by > 0 && closeDrawer())
  const active = globValue.sideMenuActiveIndex

  const expand = async ({ metadataid }: MenuItem) => {
    if (expanded.id === metadataid) {
      setExpanded({})
      return
    }
    setExpanded({ id: metadataid, owner })
    const data = asList<MenuItem>((await getChildMenu(metadataid!).catch(() => undefined))?.child)
    setExpanded((now) => (now.id === metadataid ? (data.length ? { ...now, data } : {}) : now))
  }

  const onSideMenuItemPress = (entry: MenuItem, index: string) => {
    if (active === index) {
      setExpanded({})
    } else if (entry.local === 1) {
      // A sample of the gallery: it brings its screen along.
      AppStore.dispatch(setMainData('2', entry.data))
      AppStore.dispatch(setConfigAction(entry.config))
      globValue.sideMenuActiveIndex = index
      closeDrawer()
    } else if (isOn(entry.bigMenu) && isFolder(entry)) {
      unlocked(entry, () => expand(entry))
    } else {
      closeDrawer()
      openMenu(entry, 'side', index)
    }
  }

  const item = (menu: MenuItem, index: string, end?: ReactNode) => (
    <DrawerItemC
      testID={`side-${index}`}
      label={menu.translatedname || menu.name}
      icon={menuIcon(menu)}
      active={active === index}
      inner={index.includes('.')}
      end={end}
      onPress={() => onSideMenuItemPress(menu, index)}
    />
  )

  return (
    <View
      ref={panel}
      role="navigation"
      aria-label={translate('menu')}
      tabIndex={-1}
      // While it slides away, a second press on an entry would open that twice.
      pointerEvents={isOpen ? 'auto' : 'box-only'}
      // Phones move the menu itself.
      {...(Platform.OS === 'web' && turning)}
      style={[styles.panel, { paddingLeft: insets.left }, sidewaysIsOurs, !isOpen && styles.closed]}
    >
      <SideMenuHeader />
      <ScrollView bounces={false} style={styles.fill} contentContainerStyle={styles.list}>
        <BranchPicker />
        <DrawerItemC
          label="home"
          icon="home"
          onPress={() => {
            closeDrawer()
            leaveAll(goHome)
          }}
        />
        {settings.developmentImageUrls.includes(url.imageUrl)
          ? examples.map(({ label, icon, open }) => (
              <DrawerItemC
                key={label}
                label={label}
                icon={icon}
                onPress={() => {
                  closeDrawer()
                  open()
                }}
              />
            ))
          : null}
        {sideMenus().map((menu, place) => {
          const isExpanded = !!menu.metadataid && expanded.id === menu.metadataid
          const sign = isOn(menu.bigMenu) && isFolder(menu) && (
            <Icon name={isExpanded ? 'chevron-up' : 'chevron-down'} size={12} color={palette.faint} />
          )
          return (
            <Fragment key={menu.metadataid ?? place}>
              {item(menu, String(place), isExpanded && !expanded.data ? <Spinner size="small" /> : sign)}
              {isExpanded
                ? expanded.data?.map((child, at) => (
                    <Fragment key={child.metadataid ?? at}>{item(child, `${place}.${at}`)}</Fragment>
                  ))
                : null}
            </Fragment>
          )
        })}
      </ScrollView>
      {isSignedIn() ? (
        <View style={[styles.end, { paddingBottom: insets.bottom + space.s }]}>
          <DrawerItemC
            label="profile"
            icon="user-cog"
            onPress={() => {
              closeDrawer()
              pushRoute('Profile')
            }}
          />
          <DrawerItemC label="exit" icon="sign-out" color="#C8364A" onPress={exitApp} />
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  panel: { flex: 1, backgroundColor: palette.card, outlineStyle: 'none' as 'solid' },
  // A browser would let the Tab key into the closed menu; the delay lets it slide away first.
  closed: Platform.select({ web: { visibility: 'hidden', transition: 'visibility 0s 0.3s' } as object, default: {} }),
  list: { padding: space.s, gap: 2 },
  item: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderRadius: radius.m,
  },
  inner: { marginLeft: space.xl, minHeight: 44 },
  icon: { width: 24 },
  label: { flex: 1, fontFamily: Fonts.nunitoMedium },
  end: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: palette.line, padding: space.s },
})
