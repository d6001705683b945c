import { Platform } from 'react-native'
import { url } from '@/core/config'
import { checkDateTimeFormat, getFormatDateAndTime } from '@/core/dates'
import { LoaderModal } from '@/core/dialogs'
import { followed } from '@/core/followed'
import { globValue } from '@/core/globValue'
import { loadStartupLanguage } from '@/core/language'
import { serverDataChecked } from '@/core/request'
import { getDeviceItem, getLocalStorage, setDeviceItem, setLocalStorage } from '@/core/storage'
import type { Dict } from '@/core/types'
import { isObject } from '@/core/values'
import { device } from '@/platform/device'
import { clearCasheGlob } from './kept'
import { signInState } from './signInState'
import { byCode, getCustomerConfig } from './tenant'
import { storedTenant } from './tenantSettings'

const numbers = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0)

/** Below zero when the first version is the older one. */
const versionOrder = (one: string, other: string): number => {
  const [left, right] = [numbers(one), numbers(other)]
  for (let index = 0; index < Math.max(left.length, right.length); index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0)
    if (difference) return difference
  }
  return 0
}

const gate = 'showBigUpdate'

const comparisons = followed(0)

/** Notes whether the installed version is too old for the server. */
export const compareAppVersion = (installed: string, required: string): void => {
  if (!installed || !required) return
  setLocalStorage(gate, versionOrder(installed, required) < 0 ? '1' : '0')
  comparisons.set(comparisons.now() + 1)
}

/** The last check found the app too old: nothing but the update may be offered. */
export const isUpdateRequired = (): boolean => Number(getLocalStorage(gate)) === 1

/** The same for components: the server may answer when the app is open already. */
export const useUpdateRequired = (): boolean => {
  comparisons.use()
  return isUpdateRequired()
}

const hour = 3_600_000

/**
 * Whether the server has changed since something was kept. A date beyond tomorrow says nothing of that: the device's clock was
 * ahead. But the server's own date is met for good.
 */
const isOutdated = (kept: string, changed: string): boolean =>
  kept < changed || (kept !== changed && kept > getFormatDateAndTime(new Date(Date.now() + 24 * hour)))

/** Whether the server has declared cached metadata outdated since the last clearing. */
const isCacheOutdated = async (ordered: string | undefined): Promise<boolean> => {
  if (!checkDateTimeFormat(ordered)) return false
  const cleared = await getDeviceItem('clearCacheDate')
  if (cleared && !isOutdated(cleared, ordered!)) return false
  // The order is met for good, whatever the device's own clock says.
  await setDeviceItem('clearCacheDate', [ordered!, getFormatDateAndTime()].sort()[1])
  // A device that has never cleared anything is new: there is nothing old to clear.
  return !!cleared
}

const lastRestart = 'restartedForCache'

/**
 * Clears what the server has declared outdated; true when the app starts anew for it. Only one that has just been started does:
 * from the sign-in on, what the user has typed would go with it. Once an hour is enough, too: a server that names the present
 * time at each call would else never let it open.
 */
const renewCache = async (ordered: string | undefined): Promise<boolean> => {
  if (!(await isCacheOutdated(ordered))) return false
  const rests = Date.now() - Number(await getDeviceItem(lastRestart)) < hour
  const restarts = !rests && signInState().step === 'signedOut'
  if (restarts) await setDeviceItem(lastRestart, String(Date.now()))
  await clearCasheGlob(true, restarts)
  if (!restarts) void loadStartupLanguage()
  return restarts
}

const reloadTenant = async (ordered: string | undefined) => {
  const { customername, customerid, isBuiltIn } = storedTenant()
  LoaderModal.show()
  try {
    await getCustomerConfig({ ...url, customername, customerid, isBuiltIn }, false, ordered)
  } finally {
    LoaderModal.hide()
  }
}

const check = async () => {
  const answer = await serverDataChecked<Dict>('getConfigValue1_004', { id: '1' }, 'dev', { quiet: true })
  const settings = byCode(answer?.getconfigvalue, 'value')
  const required = Platform.OS === 'ios' ? settings.iosversion : settings.androidversion
  // Asked for no more, it must not keep the app shut.
  compareAppVersion(device.appVersion, required || (isUpdateRequired() ? '0' : ''))
  if (!isObject(answer)) return
  if (await renewCache(settings.mobilecache)) return
  const { casheDate } = globValue.customerConfig ?? {}
  const ordered = settings.mobileconfigcashe
  if (!casheDate || (ordered && isOutdated(casheDate, ordered))) await reloadTenant(ordered)
}

/**
 * Asks the server whether this version, the cache and the tenant's configuration are still good, and acts on it.
 * It never fails, and says nothing: nobody has asked for it.
 */
export const checkSystemConfig = (): Promise<'done'> =>
  check()
    .catch(() => {})
    .then(() => 'done')
