import type { LinkingOptions } from '@react-navigation/native'
import { Platform } from 'react-native'
import { appConfig } from '@/core/config'
import { globValue } from '@/core/globValue'
import { currentRouteName, replaceRoute } from '@/core/navigationRef'
import { installEffects } from '@/core/request'
import { getDeviceItem, runMigration } from '@/core/storage'
import type { Dict } from '@/core/types'
import { isBlank } from '@/core/values'
import { prepareDevice } from '@/platform/device'
import { initialLink, onLink } from '@/platform/links'
import { requestEffects } from './end'
import { callFirstMenu } from './firstMenu'
import { applyStoredTenant } from './tenantSettings'

/** What must stand before the first request, also when the system wakes the app without a screen. */
export const prepareClient = async (): Promise<void> => {
  installEffects(requestEffects)
  await Promise.all([runMigration(), prepareDevice()])
  await applyStoredTenant()
}

/** The device's switch for the cache; on unless it was turned off. */
export const setUseLocalStorage = async (): Promise<void> => {
  const choice = await getDeviceItem('useLocalStorage')
  globValue.useLocalStorage = choice === null || choice === '1' ? '1' : '0'
}

/** Parameters of the menu screen in an app without sign-in; empty until the server has answered. */
export let publicMenu: Dict = {}

export const getPublicMenu = async (): Promise<void> => {
  if (!appConfig.isUnsign) return
  const menu = await callFirstMenu(1).catch(() => undefined)
  publicMenu = isBlank(menu) ? { failed: true } : menu!
  // The screen may have opened before its menu came.
  if (currentRouteName() === 'BigMenu') replaceRoute('BigMenu', publicMenu)
}

/** From the sign-in screen back to what everybody may see. */
export const openPublicMenu = () => {
  replaceRoute('BigMenu', {})
  void getPublicMenu()
}

/**
 * A link wakes the app. It names no screen: addresses come from anywhere. In a browser the address is the page's own,
 * and its history belongs to the back button.
 */
export const DeepLinkingConfig: LinkingOptions<Record<string, any>> = {
  enabled: Platform.OS !== 'web',
  prefixes: ['tolvarinv2://'],
  config: { screens: {} },
  getInitialURL: initialLink,
  subscribe: onLink,
}
