import { builtInColors, builtInUrl, Colors, url } from '@/core/config'
import { globValue } from '@/core/globValue'
import { getLanguage } from '@/core/language'
import { getDeviceItem, getLocalStorage, setDeviceItem, setLocalStorage } from '@/core/storage'
import { AppStore, loaderStartAction, loaderStopAction } from '@/core/store'
import type { Dict } from '@/core/types'
import { isBlank, isEmpty, isOn, plainColor } from '@/core/values'
import { savedFile } from '@/platform/savedFiles'
import { blockScreenshots } from '@/platform/screenshots'
import { chosenCompany } from './company'

const key = 'customerConfig'

/** The tenant's configuration; an empty record before a company was chosen. */
export const storedTenant = (): Dict => {
  const config = getLocalStorage(key)
  return isBlank(config) || Array.isArray(config) ? {} : config
}

/** The device keeps a copy: without its company the app cannot even ask. */
export const storeTenant = (config: Dict): void => {
  setLocalStorage(key, config)
  void setDeviceItem(key, JSON.stringify(config))
}

const restoreTenant = async () => {
  if (!isBlank(storedTenant())) return
  try {
    const copy = JSON.parse((await getDeviceItem(key)) ?? '')
    if (!isBlank(copy)) setLocalStorage(key, copy)
  } catch {}
}

/**
 * Where nobody has chosen a company, the app asks the one that it was built for. A new version may know the server of that at
 * another address, and would else never get there: all that the former one has said is asked for anew.
 */
const followBuiltIn = (): void => {
  const config = storedTenant()
  if (!config.serverUrl || !isEmpty(config.customerid) || config.isBuiltIn === false) return
  const isThere = (['serverUrl', 'imageUrl', 'javaUrl', 'kpiServerUrl'] as const).every((name) =>
    [undefined, builtInUrl[name]].includes(config[name]),
  )
  if (isThere && !config.isBuiltIn) storeTenant({ ...config, isBuiltIn: true })
  // Older versions did not note it. A company that was chosen has a name at least.
  if (!isThere && (config.isBuiltIn || isEmpty(config.customername))) storeTenant({})
}

/** Files and indicators may have no server of their own: for these two an empty address counts. */
const setServerUrls = (config: Dict): void => {
  for (const name of ['serverUrl', 'imageUrl'] as const) if (config[name]) url[name] = config[name]
  for (const name of ['javaUrl', 'kpiServerUrl'] as const)
    if (typeof config[name] === 'string') url[name] = config[name]
}

const gradient = (text: string) => {
  try {
    const colors: string[] = JSON.parse(text).map(plainColor)
    // One alone is a plain band.
    if (colors.length && colors.every(Boolean)) return colors.length > 1 ? colors : [colors[0], colors[0]]
  } catch {}
  return builtInColors.DEFAULT_GRADIENT_COLORS
}

/** What a configuration code does to the app; the empty text stands for a code that the tenant has not set. */
const effects: Dict<(value: string) => void> = {
  mobilecolor: (color) => (Colors.DEFAULT_COLOR = plainColor(color) ?? builtInColors.DEFAULT_COLOR),
  mobilegradientcolors: (colors) => (Colors.DEFAULT_GRADIENT_COLORS = gradient(colors)),
  mobilelogo: (address) => (Colors.Logo = address ? savedFile(address) : null),
  mobilesuccessmessagecolor: (color) => (Colors.mobileSuccessMessageColor = plainColor(color) ?? ''),
  mobilewarningmessagecolor: (color) => (Colors.mobileWarningMessageColor = plainColor(color) ?? ''),
  pf_mobile_block_ss: (blocked) => blockScreenshots(isOn(blocked)).catch(() => {}),
}

const checkDirectoryChoice = ({ ldap_login, ldap_login_mobile }: Dict) => {
  if (!isOn(ldap_login)) return
  const stays = isOn(getLocalStorage('activedirectory')) && isOn(ldap_login_mobile)
  setLocalStorage('activedirectory', stays ? '1' : '0')
}

/** Colours are no state: a blink of the loader makes open screens draw again. A running one goes on. */
const redraw = () => {
  const blink = [loaderStartAction(), loaderStopAction()]
  if (AppStore.getState().loaderReducer.loader) blink.reverse()
  for (const action of blink) AppStore.dispatch(action)
}

/** Takes the stored configuration into use, without a request. Due before anything is sent. */
export const applyStoredTenant = async (): Promise<void> => {
  await restoreTenant()
  followBuiltIn()
  const config = storedTenant()
  globValue.customerConfig = config
  globValue.cloudCustomer = chosenCompany() ?? null
  setServerUrls(config)
  checkDirectoryChoice(config)
  for (const [code, apply] of Object.entries(effects)) apply(String(config[code] ?? ''))
  redraw()
}

/** The same, with the tenant's languages, which are asked for when they are missing. */
export const setCustomerConfig = async (): Promise<'done'> => {
  await applyStoredTenant()
  await getLanguage().catch(() => {})
  return 'done'
}
