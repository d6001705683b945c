import { followed } from '@/core/followed'
import type { GlobValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import type { FormSession } from '@/forms'
import type { MenuSplit } from './menus'

/** A screen that was left: its shared values, and what it takes to show it again. */
export interface HistoryEntry extends GlobValue {
  /** The menus that were shown beside the screen. */
  menus: MenuSplit
  /** Route and parameters under which it was opened. */
  openedAs: { name: string; params: Dict }
  /** It was left before it had loaded: the values are still those of the screen before it. */
  unfinished: boolean
  /** Something has been changed since, on a screen above it. */
  isOld?: boolean
  /** The forms that were on it. */
  forms: FormSession[]
  /** Where the focus was. */
  focused?: string
}

/** The screens below the open one, the oldest first. */
export let historyArr: HistoryEntry[] = []
const followedArr = followed(historyArr)

export const setHistoryArr = (entries: HistoryEntry[]) => {
  historyArr = entries
  followedArr.set(entries)
}
export const useHistoryArr = followedArr.use
