import { LoaderModal } from '@/core/dialogs'
import { clearCache, forgetEntries } from '@/core/storage'
import { restart } from '@/platform/restart'

// What a clearing of the cache leaves: it is for records that can be asked for again.

/** For whatever company comes next. */
export const isKeptForAll = (key: string): boolean => key === 'customerConfig' || key === 'showBigUpdate'

/** Besides, as long as the company stays: what users have chosen, and the baskets they have filled. */
export const isKept = (key: string): boolean =>
  isKeptForAll(key) || /^(rememberUserName|loginFingerPrint|activedirectory|oldUserName|basket)/.test(key)

/** The rows that somebody has gathered, and what the company knows of him, are for nobody else to read. */
export const forgetOwnRecords = (): void => forgetEntries((key) => /^(basket|AccountInfo)/.test(key))

/** Clears the cache for this company. The restart follows a moment later. */
export const clearCasheGlob = async (all: boolean, andRestart = false): Promise<'done'> => {
  LoaderModal.show()
  await clearCache(all, isKept)
  LoaderModal.hide()
  if (andRestart) setTimeout(restart, 150)
  return 'done'
}
