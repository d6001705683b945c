import { LoaderModal } from '@/core/dialogs'
import { forgetFileNames } from '@/core/files'
import { clearCache, forgetEntries } from '@/core/storage'
import { restart } from '@/platform/restart'

// What a clearing of the cache leaves: it is for records that can be asked for again.

/** For whatever company comes next. */
export const isKeptForAll = (key: string): boolean => key === 'customerConfig' || key === 'showBigUpdate'

/** Besides, as long as the company stays: what users have chosen, and the baskets they have filled. */
export const isKeptForUsers = (key: string): boolean =>
  isKeptForAll(key) || /^(rememberUserName|loginFingerPrint|activedirectory|oldUserName|basket|sessionWords)/.test(key)

/** Besides, as long as the user stays: they rely on their coming and going being registered. */
export const isKept = (key: string): boolean =>
  isKeptForUsers(key) || key === 'boundaryAdded' || key === 'notificationConfig'

/** What the company knows of somebody is for nobody else to read. */
export const forgetProfile = (): void => forgetEntries((key) => key.startsWith('AccountInfo'))
/** The rows that the user has gathered wait, until somebody else signs in. */
export const forgetOwnRecords = (): void => {
  forgetProfile()
  forgetFileNames()
  forgetEntries((key) => /^(basket|sessionWords)/.test(key))
}

/** Clears the cache for this company. The restart follows a moment later. */
export const clearCasheGlob = async (all: boolean, andRestart = false, keep = isKept): Promise<'done'> => {
  LoaderModal.show()
  await clearCache(all, keep)
  LoaderModal.hide()
  if (andRestart) setTimeout(restart, 150)
  return 'done'
}
