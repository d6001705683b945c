import { endTyping } from '@/controls/field'
import { url } from '@/core/config'
import { showToast } from '@/core/dialogs'
import { globValue, screenValues } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translateWith } from '@/core/language'
import { activeUserKeyId, loginUserInfo } from '@/core/sessionUser'
import { AppStore, updateFloatButton } from '@/core/store'
import type { Dict, MenuItem, ScreenLoad } from '@/core/types'
import { askBeforeLeaving } from '@/platform/leaving'
import { onSessionEnd } from '@/session'
import { hasUnsaved, openingOf } from './formState'
import { pickedWork } from './rows/leaveRows'
import { type EditedRow, editedRows, editRows, isTyped } from './rows/rowEditor'
import { runningWork, track, type Work } from './running'
import type { Opening } from './types'

/** A half-filled form whose session the server has ended. It waits for its user, and for nobody else. */
interface KeptForm {
  opening: Opening
  server: string
  /** The shared values of its screen. */
  values: Dict
  /** What changes had set off and could not end, and the rows that were open in the row editor. */
  work: Work[]
  edited: EditedRow[]
}
let kept: KeptForm | undefined

const keep = (values: Dict, work: Work[] = [], edited: EditedRow[] = []): KeptForm | undefined => {
  const { mainConfig, data } = values
  const opening = mainConfig && openingOf(mainConfig)
  // A row that is being typed is not in the form's record yet.
  const hasTyped = edited.some(isTyped) && mainConfig.actiontype !== 'view'
  return opening && (hasTyped || hasUnsaved(mainConfig, data))
    ? { opening, server: url.serverUrl, values, work, edited }
    : undefined
}

const openForm = (): KeptForm | undefined => {
  endTyping()
  return keep(screenValues(), [...runningWork(), ...pickedWork()], editedRows())
}

const halfFilled = (): KeptForm | undefined => {
  let found = openForm()
  // The user may have gone on from the form to look something up.
  for (let steps = 1, below = navigator.screenBelow(1); !found && below; below = navigator.screenBelow(++steps)) {
    found = keep(below)
  }
  return found
}

/** Whether the user would lose something by leaving the open form; "all": the forms below it too. */
export const isHalfFilled = (what?: 'all'): boolean => !!(what ? halfFilled() : openForm())

onSessionEnd((reason) => {
  if (reason === 'lost') kept = halfFilled() ?? kept
  else if (reason === 'signOut') kept = undefined
})
askBeforeLeaving(() => !!(kept ?? halfFilled()))

/**
 * Opens the form that the end of the session interrupted, when it is its user who has signed in. In another branch it must
 * not be saved: it waits until the user comes to its own.
 */
export const resumeForm = () => {
  if (!kept) return
  const { opening, server } = kept
  if (opening.userId !== loginUserInfo?.id || server !== url.serverUrl) {
    kept = undefined
    return
  }
  if (opening.keyId !== activeUserKeyId()) {
    const branch = loginUserInfo?.userkeys?.find(({ id }) => id === opening.keyId)
    showToast(translateWith('formWaits', branch?.name ?? ''))
    return
  }
  navigator.open({ ...opening.item, isResumed: true }, opening.json, opening.from, opening.criteriaDefault ?? undefined)
}

/** The interrupted form as it was, for the screen that opens for it. */
export const takeKeptForm = (item: MenuItem): ScreenLoad | undefined => {
  if (!item.isResumed || !kept) return undefined
  const { values, work, edited } = kept
  kept = undefined
  Object.assign(globValue, values, { addRowsModal: undefined })
  AppStore.dispatch(updateFloatButton(values.processSelectedTab))
  // When the form is on the screen again.
  setTimeout(() => {
    if (edited.length) editRows(edited, values.modalData)
    for (const each of work) void track(each)
  }, 0)
  return { config: values.mainConfig, data: values.data, expression: values.expression }
}
