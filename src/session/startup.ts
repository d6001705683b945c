import type { LinkingOptions } from '@react-navigation/native'
import { appConfig } from '@/core/config'
import { globValue } from '@/core/globValue'
import { currentRouteName, replaceRoute } from '@/core/navigationRef'
import { getDeviceItem } from '@/core/storage'
import type { Dict } from '@/core/types'
import { isBlank } from '@/core/values'
import { initialLink, onLink } from '@/platform/links'
import { callFirstMenu } from './firstMenu'

/** The device's switch for the cache; on unless it was turned off. */
export const setUseLocalStorage = async (): Promise<void> => {
  const choice = await getDeviceItem('useLocalStorage')
  globValue.useLocalStorage = choice === null || choice === '1' ? '1' : '0'
}

/** Parameters of the menu screen in an app without sign-in; empty until the menu has come. */
export let publicMenu: Dict = {}

export const getPublicMenu = async (): Promise<void> => {
  if (!appConfig.isUnsign) return
  const menu = await callFirstMenu(1)
  if (isBlank(menu)) return
  publicMenu = menu!
  // The screen may have opened before its menu came.
  if (currentRouteName() === 'BigMenu') replaceRoute('BigMenu', publicMenu)
}

/** A link wakes the app. It names no screen: addresses come from anywhere. */
export const DeepLinkingConfig: LinkingOptions<Record<string, any>> = {
  prefixes: ['tolvarinv2://'],
  config: { screens: {} },
  getInitialURL: initialLink,
  subscribe: onLink,
}
