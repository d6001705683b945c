import { endTyping } from '@/controls/field'
import { url } from '@/core/config'
import { showToast } from '@/core/dialogs'
import { globValue, screenValues } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translateWith } from '@/core/language'
import { whenOpened } from '@/core/opening'
import { unitNameMember } from '@/core/request'
import { activeUserKeyId, loginUserInfo } from '@/core/sessionUser'
import { AppStore, updateFloatButton } from '@/core/store'
import type { Dict, FieldMeta, MenuItem, ScreenLoad } from '@/core/types'
import { asList, isEmpty, isOn } from '@/core/values'
import { askBeforeLeaving } from '@/platform/leaving'
import { onSessionEnd } from '@/session'
import { hasUnsentComment } from './comments/comments'
import { editedRows, isTyped, layersOf } from './rows/layers'
import { reopenRows } from './rows/leaveRows'
import type { Work } from './running'
import { type FormSession, formsNow } from './session'
import { transfersOf } from './transfers'
import type { FormOpening } from './types'

/** A half-filled form whose session the server has ended. It waits for its user, and for nobody else. */
interface KeptForm {
  id: number
  opening: FormOpening
  /** Server and database that it is for. */
  place: string
  /** The shared values of its screen. */
  values: Dict
  form: FormSession
  /** What changes had set off and could not end. */
  work: Work[]
}
/** What lay below others comes first. */
let kept: KeptForm[] = []
let lastId = 0

const placeNow = () => `${url.serverUrl} ${unitNameMember().unitName ?? ''}`

/** A save that was under way when the session ended may have been confirmed since. */
const waiting = (): KeptForm[] => {
  kept = kept.filter(({ form, values }) => isKeepable(form, values))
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
  // Also a form that is only looked at can have a comment in it, or a file that has not arrived.
  const hasUnsent = hasUnsentComment(form) || transfersOf(form).now().length > 0
  return hasUnsent || ((hasTyped || form.hasUnsaved(data)) && !isForLookingUp(form))
}

const isKeepable = (form: FormSession, values: Dict) =>
  !!form.opening && !form.isGivenUp && holdsWork(form, values.data)

const keep = (form: FormSession, values: Dict, work: Work[] = []): KeptForm[] =>
  isKeepable(form, values) ? [{ id: ++lastId, opening: form.opening!, place: placeNow(), form, values, work }] : []

/** The screen itself comes first, then its sections and what lies over it. */
const openForms = (): KeptForm[] => {
  endTyping()
  return formsNow().flatMap((form) =>
    keep(form, form.values.isScreen ? screenValues() : { ...form.now }, form.work.now),
  )
}

const halfFilled = (): KeptForm[] => {
  const found = openForms()
  // The user may have gone on from a form to look something up.
  for (let steps = 1, below = navigator.screenBelow(1); below; below = navigator.screenBelow(++steps)) {
    const entry = below
    // A form of the server lies over several screens.
    const forms = asList(entry.forms as FormSession[]).filter((form) => !found.some((each) => each.form === form))
    found.unshift(...forms.flatMap((form) => keep(form, form.now === entry ? entry : { ...form.now })))
  }
  return found
}

/** Whether the user would lose something by leaving the open form; "all": the forms below it too. */
export const isHalfFilled = (what?: 'all'): boolean => (what ? halfFilled() : openForms()).length > 0

/** The user goes to another screen without what was typed on this one. */
export const giveUpForms = () => {
  for (const form of formsNow()) form.isGivenUp = true
}

onSessionEnd((reason) => {
  if (reason === 'lost') kept = [...kept, ...halfFilled()]
  else if (reason === 'signOut') kept = []
})
askBeforeLeaving(() => waiting().length > 0 || halfFilled().length > 0)

const isOfUser = ({ place, opening }: KeptForm) => place === placeNow() && opening.userId === loginUserInfo?.id
const isOfBranch = ({ opening }: KeptForm) => opening.keyId === activeUserKeyId()

/** Whether the user who has signed in will find a form there that the end of their session interrupted. */
export const isFormWaiting = (): boolean => waiting().some((each) => isOfUser(each) && isOfBranch(each))

const open = ({ id, opening }: KeptForm) =>
  navigator.open({ ...opening.item, resumes: id }, opening.json, opening.from, opening.criteriaDefault ?? undefined)

/**
 * Opens the forms that the end of the session interrupted, one over the other, when it is their user who has signed in. In
 * another branch they must not be saved: they wait until the user comes to their own.
 */
export const resumeForm = () => {
  kept = waiting().filter(isOfUser)
  const elsewhere = kept.find((each) => !isOfBranch(each))
  if (elsewhere) {
    const branch = loginUserInfo?.userkeys?.find(({ id }) => id === elsewhere.opening.keyId)
    showToast(translateWith('formWaits', branch?.name ?? ''))
  }
  const coming = kept.filter(isOfBranch)
  const openNext = () => {
    const next = coming.shift()
    if (!next || !kept.includes(next) || !isOfUser(next) || !isOfBranch(next)) return
    open(next)
    // By then its rows lie over it again.
    whenOpened(() => setTimeout(openNext, 0))
  }
  openNext()
}

/** When the form is on the screen again. */
const goOn = (form: FormSession, work: Work[] = []) =>
  setTimeout(() => {
    reopenRows(form)
    for (const each of work) void each()
  }, 0)

/** Back from a screen that has taken the place of a form's rows. */
export const resumeRows = (forms: FormSession[]) => {
  const form = forms.find((each) => layersOf(each).length)
  if (form) goOn(form)
}

/** The interrupted form as it was, for the screen that opens for it. */
export const takeKeptForm = (item: MenuItem): ScreenLoad | undefined => {
  const found = kept.find(({ id }) => id === item.resumes)
  if (!found) return undefined
  const { form, values, work } = found
  kept = kept.filter((each) => each !== found)
  form.values.resume()
  Object.assign(globValue, values)
  AppStore.dispatch(updateFloatButton(values.processSelectedTab))
  goOn(form, work)
  return { config: values.mainConfig, data: values.data, expression: values.expression }
}
