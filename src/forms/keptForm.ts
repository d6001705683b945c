import { endTyping } from '@/controls/field'
import { url } from '@/core/config'
import { showToast } from '@/core/dialogs'
import { globValue, screenValues } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translateWith } from '@/core/language'
import { unitNameMember } from '@/core/request'
import { activeUserKeyId, loginUserInfo } from '@/core/sessionUser'
import { AppStore, updateFloatButton } from '@/core/store'
import type { Dict, FieldMeta, MenuItem, ScreenLoad } from '@/core/types'
import { asList, isEmpty, isOn } from '@/core/values'
import { askBeforeLeaving } from '@/platform/leaving'
import { onSessionEnd } from '@/session'
import { editedRows, isTyped } from './rows/layers'
import { reopenRows } from './rows/leaveRows'
import type { Work } from './running'
import { type FormSession, formsNow } from './session'
import type { Opening } from './types'

/** A half-filled form whose session the server has ended. It waits for its user, and for nobody else. */
interface KeptForm {
  opening: Opening
  /** Server and database that it is for. */
  place: string
  /** The shared values of its screen. */
  values: Dict
  form: FormSession
  /** What changes had set off and could not end. */
  work: Work[]
}
let kept: KeptForm | undefined

const placeNow = () => `${url.serverUrl} ${unitNameMember().unitName ?? ''}`

/** A save that was under way when the session ended may have been confirmed since. */
const waiting = (): KeptForm | undefined => {
  if (kept && !keep(kept.form, kept.values, kept.work)) kept = undefined
  return kept
}

/** An exam shows the button when its time is over, and presses it. */
const savesByScript = /(show|click)Button|saveBtnHide/i
const isButton = ({ datatype, paramrealpath }: FieldMeta) =>
  datatype === 'button' && !paramrealpath?.startsWith('savebutton_sys')

/** Scripts have taken the save button away, and nothing else can save: people look things up. */
const isForLookingUp = ({ config, expression }: FormSession) => {
  const { varfncexpression, loadexpressionstring, eventexpressionstring } = config
  return (
    isOn(expression?.saveBtnHide) &&
    isEmpty(config.templatemetadataid) &&
    // Rows one a page have a button of their own behind the last one.
    isEmpty(config.groupNames) &&
    !asList<FieldMeta>(config.showFields).some(isButton) &&
    !savesByScript.test([varfncexpression, loadexpressionstring, eventexpressionstring].join('\n'))
  )
}

/** Whether the user would lose something with the form. */
export const holdsWork = (form: FormSession, data = form.data): boolean => {
  // A row that is being typed is not in the form's record yet.
  const hasTyped = form.config.actiontype !== 'view' && editedRows(form).some(isTyped)
  return form.hasUnsent || ((hasTyped || form.hasUnsaved(data)) && !isForLookingUp(form))
}

const keep = (form: FormSession, values: Dict, work: Work[] = []): KeptForm | undefined => {
  const { opening } = form
  return opening && !form.isGivenUp && holdsWork(form, values.data)
    ? { opening, place: placeNow(), form, values, work }
    : undefined
}

/** Of the forms on the open screen the one that is the screen itself comes first. */
const openForm = (): KeptForm | undefined => {
  endTyping()
  for (const form of formsNow()) {
    const values = form.values.isScreen ? screenValues() : { ...form.now }
    const found = keep(form, values, form.work.now)
    if (found) return found
  }
  return undefined
}

const halfFilled = (): KeptForm | undefined => {
  let found = openForm()
  // The user may have gone on from the form to look something up.
  for (let steps = 1, below = navigator.screenBelow(1); !found && below; below = navigator.screenBelow(++steps)) {
    for (const form of (below.forms as FormSession[] | undefined) ?? []) {
      found ??= keep(form, form.now === below ? below : { ...form.now })
    }
  }
  return found
}

/** Whether the user would lose something by leaving the open form; "all": the forms below it too. */
export const isHalfFilled = (what?: 'all'): boolean => !!(what ? halfFilled() : openForm())

/** The user goes to another screen without what he has typed on this one. */
export const giveUpForms = () => {
  for (const form of formsNow()) form.isGivenUp = true
}

onSessionEnd((reason) => {
  if (reason === 'lost') kept = halfFilled() ?? kept
  else if (reason === 'signOut') kept = undefined
})
askBeforeLeaving(() => !!(waiting() ?? halfFilled()))

/** Whether the user who has signed in will find the form there that the end of his session interrupted. */
export const isFormWaiting = (): boolean => {
  const { place, opening } = waiting() ?? {}
  return place === placeNow() && opening?.userId === loginUserInfo?.id && opening?.keyId === activeUserKeyId()
}

/**
 * Opens the form that the end of the session interrupted, when it is its user who has signed in. In another branch it must
 * not be saved: it waits until the user comes to its own.
 */
export const resumeForm = () => {
  const found = waiting()
  if (!found) return
  const { opening, place } = found
  if (opening.userId !== loginUserInfo?.id || place !== placeNow()) {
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

/** When the form is on the screen again. */
const goOn = (form: FormSession, work: Work[] = []) =>
  setTimeout(() => {
    reopenRows(form)
    for (const each of work) void each()
  }, 0)

/** Back from a screen that has taken the place of a form's rows. */
export const resumeRows = (forms: FormSession[]) => {
  const form = forms.find(({ layers }) => layers.length)
  if (form) goOn(form)
}

/** The interrupted form as it was, for the screen that opens for it. */
export const takeKeptForm = (item: MenuItem): ScreenLoad | undefined => {
  if (!item.isResumed || !kept) return undefined
  const { form, values, work } = kept
  kept = undefined
  Object.assign(globValue, values)
  AppStore.dispatch(updateFloatButton(values.processSelectedTab))
  goOn(form, work)
  return { config: values.mainConfig, data: values.data, expression: values.expression }
}
