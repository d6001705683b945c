import { createDrawerNavigator, useDrawerStatus } from '@react-navigation/drawer'
import { CardStyleInterpolators, createStackNavigator } from '@react-navigation/stack'
import { StatusBar } from 'expo-status-bar'
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { type HostInstance, Platform, StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { appConfig, Colors } from '@/core/config'
import { globFunctions, globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { allRoutes, registerRoutes } from '@/core/screens'
import { leaveSides } from '@/core/sizes'
import { useSlice } from '@/core/store'
import { barInk, Gradient, palette, useSides } from '@/core/ui'
import { device } from '@/platform/device'
import { setReachable } from '@/platform/focus'
import { BigMenu } from './BigMenu'
import { BottomTabBar, useBottomBar } from './BottomTabBar'
import { Home } from './Home'
import { SideMenu } from './SideMenu'
import { ChooseScanQr, Login } from './signIn'

/** Menus and screens of metadata replace each other; the rest is laid over them. */
registerRoutes({ ChooseScanQr, Login, BigMenu, Home })

const Stack = createStackNavigator<Record<string, any>>()
const Drawer = createDrawerNavigator()

/** The strip behind the system's status bar. */
const StatusBand = () => {
  const { isLoggedIn, statusBarColor } = useSlice('mainReducer')
  const { top } = useSafeAreaInsets()
  const [shown, setShown] = useState(true)
  useEffect(() => {
    globFunctions.setStatusbarShow = setShown
  }, [])
  const colors = isLoggedIn
    ? Colors.DEFAULT_GRADIENT_COLORS
    : [statusBarColor ?? palette.card, statusBarColor ?? palette.card]
  const isDark = isLoggedIn ? barInk() === palette.card : !!statusBarColor
  return (
    <>
      <StatusBar hidden={!shown} style={isDark ? 'light' : 'dark'} />
      <Gradient colors={colors as [string, string]} style={{ height: top }} />
    </>
  )
}

/** Behind the open side menu nothing can be reached. */
const BesideMenu = ({ children }: { children: ReactNode }) => {
  const isOpen = useDrawerStatus() === 'open'
  const view = useRef<HostInstance>(null)
  useLayoutEffect(() => setReachable(view.current, !isOpen), [isOpen])
  return (
    <View ref={view} style={styles.screen}>
      {children}
    </View>
  )
}

/** These reach to the lower edge: they keep free of the phone's own bar there by themselves. */
const reachBelow = ['ChooseScanQr', 'Login', 'QRScanner']

/** Without a bottom bar the page itself ends above the phone's buttons. */
const AboveButtons = ({ page, children }: { page: string; children: ReactNode }) => {
  const { bottom } = useSafeAreaInsets()
  const isFree = useBottomBar() || reachBelow.includes(page)
  return <View style={[styles.page, !isFree && { paddingBottom: bottom }]}>{children}</View>
}

export const MainStack = () => {
  const { isLoggedIn, statusBarColor } = useSlice('mainReducer')
  const sides = useSides()
  leaveSides(sides.paddingLeft + sides.paddingRight)
  globValue.statusbarHeight = device.statusBarHeight <= 30 ? device.statusBarHeight : 0
  return (
    <BesideMenu>
      <StatusBand />
      <View style={[styles.upwards, sides, !isLoggedIn && { backgroundColor: statusBarColor }]}>
        <BottomTabBar />
        <Stack.Navigator
          screenLayout={({ route, children }) => <AboveButtons page={route.name}>{children}</AboveButtons>}
          initialRouteName={appConfig.isUnsign ? 'BigMenu' : 'Login'}
          screenOptions={{
            headerShown: false,
            gestureEnabled: false,
            // In a browser the next page is simply there.
            animation: Platform.OS === 'web' ? 'none' : 'slide_from_right',
            cardStyleInterpolator: CardStyleInterpolators.forHorizontalIOS,
            cardStyle: { flex: 1 },
          }}
        >
          {Object.entries(allRoutes()).map(([name, component]) => (
            <Stack.Screen key={name} name={name} component={component} />
          ))}
        </Stack.Navigator>
      </View>
    </BesideMenu>
  )
}

export const MainDrawer = () => {
  const { isDrawerSlideDisable } = useSlice('menuReducer')
  const { width } = useWindowDimensions()
  useLanguage()
  return (
    <Drawer.Navigator
      drawerContent={() => <SideMenu />}
      screenOptions={{
        headerShown: false,
        // Its name reads the other way round: true lets the swipe open the menu.
        swipeEnabled: !!isDrawerSlideDisable,
        swipeEdgeWidth: 50,
        drawerType: 'front',
        drawerStyle: { width: Math.min(width * 0.8, 360) },
        overlayColor: palette.shade,
        overlayAccessibilityLabel: translate('close'),
      }}
    >
      <Drawer.Screen name="Stack" component={MainStack} />
    </Drawer.Navigator>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.ground },
  page: { flex: 1 },
  // The Tab key comes to the bar before the screen: a long list would keep it away for ever.
  upwards: { flex: 1, flexDirection: 'column-reverse' },
})
