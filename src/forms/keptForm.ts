import { Platform } from 'react-native'
import { endTyping } from '@/controls/field'
import { spokenIn } from '@/controls/input'
import { url } from '@/core/config'
import { showToast } from '@/core/dialogs'
import { globValue, screenValues } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translateWith } from '@/core/language'
import { whenOpened } from '@/core/opening'
import { unitNameMember } from '@/core/request'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { activeUserKeyId, loginUserInfo } from '@/core/sessionUser'
import { clearLocalStorage, getLocalStorage, setLocalStorage } from '@/core/storage'
import { AppStore, updateFloatButton } from '@/core/store'
import type { Dict, FieldMeta, MenuItem, ScreenLoad } from '@/core/types'
import { type Tried, tryTyped } from '@/core/ui'
import { asList, isBlank, isEmpty, isOn } from '@/core/values'
import { jsonWithDates, readWithDates } from '@/expressions'
import { appState, onAppState } from '@/platform/appState'
import { askBeforeLeaving } from '@/platform/leaving'
import { onSessionEnd } from '@/session'
import { commentsOf, hasUnsentComment } from './comments/comments'
import { isWorthKeeping, itemAlone, type Remains, remainsOf } from './remains'
import { editedRows, isTyped, layersOf } from './rows/layers'
import { reopenRows } from './rows/leaveRows'
import type { Work } from './running'
import { type FormSession, formOf, formsNow, screenForm } from './session'
import { transfersOf } from './transfers'
import type { FormOpening } from './types'

/** A half-filled form whose session has ended. It waits for its user, and for nobody else. */
interface WaitingForm {
  id: number
  opening: FormOpening
  /** Server and database that it is for. */
  place: string
  /** The phone has ended the app: this is all that there is of it. */
  remains?: Remains
  /** The screen on which it is to come back. */
  ticket?: number
}
/** The server has ended the session: the form is as it was. */
interface KeptForm extends WaitingForm {
  /** The shared values of its screen. */
  values: Dict
  form: FormSession
  /** What changes had set off and could not end. */
  work: Work[]
}
/** What lay below others comes first. */
let kept: (WaitingForm | KeptForm)[] = []
let lastId = 0

const placeNow = () => `${url.serverUrl} ${unitNameMember().unitName ?? ''}`

/** A save that was under way when the session ended may have been confirmed since. */
const waiting = () => {
  kept = kept.filter((each) => !('form' in each) || isKeepable(each.form, each.values))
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
export const holdsWork = (form: FormSession, data = form.data, hasComment = hasUnsentComment(form)): boolean => {
  // A row that is being typed is not in the form's record yet.
  const hasTyped = form.config.actiontype !== 'view' && editedRows(form).some(isTyped)
  const isSpeaking = spokenIn(({ config }) => formOf(config()) === form).length > 0
  // Also a form that is only looked at can have a comment in it, or a file that has not arrived.
  const hasUnsent = hasComment || isSpeaking || transfersOf(form).now().length > 0
  return hasUnsent || ((hasTyped || form.hasUnsaved(data)) && !isForLookingUp(form))
}

/** Somebody is at work on the form, and has not given it up. */
export const isKeepable = (form: FormSession, values: Dict = form.now) =>
  !!form.opening && !form.isGivenUp && holdsWork(form, values.data)

const keep = (form: FormSession, values: Dict, work: Work[] = []): KeptForm[] =>
  isKeepable(form, values) ? [{ id: ++lastId, opening: form.opening!, place: placeNow(), form, values, work }] : []

/** The screen itself comes first, then its sections and what lies over it. */
const openForms = (): KeptForm[] =>
  formsNow().flatMap((form) => keep(form, form.values.isScreen ? screenValues() : { ...form.now }, form.work.now))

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

/**
 * Whether the user would lose something by leaving the open form; "all": the forms below it too. Those of the screen `below` can
 * still be drawn while that slides away, and are not lost: they are there for who goes back to it.
 */
export const isHalfFilled = (what?: 'all', below: readonly FormSession[] = []): boolean => {
  endTyping()
  return what ? halfFilled().length > 0 : openForms().some(({ form }) => !below.includes(form))
}

/**
 * The same, but for a comment about the screen's record that can be sent before: not while another one is on its way, nor about a
 * record that is not there yet.
 */
export const holdsMoreThanComment = (): boolean => {
  endTyping()
  const screen = screenForm()
  const hasToWait = hasUnsentComment(screen) && (!!commentsOf(screen).now().sending || isBlank(screen.data?.id))
  return formsNow().some((form) => isKeepable(form) && (form !== screen || holdsWork(form, form.data, hasToWait)))
}

/** The user goes to another screen without what was typed on this one. */
export const giveUpForms = () => {
  for (const form of formsNow()) form.isGivenUp = true
}

onSessionEnd((reason) => {
  if (reason === 'lost') {
    endTyping()
    kept = [...kept, ...halfFilled()]
  } else if (reason === 'signOut') kept = []
})
askBeforeLeaving(() => waiting().length > 0 || isHalfFilled('all'))

const isOfUser = ({ place, opening }: WaitingForm) => place === placeNow() && opening.userId === loginUserInfo?.id
const isOfBranch = ({ opening }: WaitingForm) => opening.keyId === activeUserKeyId()

/** With the baskets: it is forgotten when they are. */
const entry = 'basketForms'
/** What is there now, the app still has itself. */
let isOnDevice = false

const onlyRemains = (each: WaitingForm | KeptForm, typed?: Tried): WaitingForm => {
  if (!('form' in each)) return each
  const { id, opening, place, form, values, work } = each
  const remains = remainsOf(form, values, typed && formOf(typed.config) === form ? [...work, { change: typed }] : work)
  return { id, place, opening: { ...opening, item: itemAlone(opening.item, values) }, remains }
}

/** Puts these on the device, with those that wait already. */
const putOnDevice = (open: KeptForm[], typed?: Tried) => {
  // One that could not be loaded is given up with its screen.
  const others = waiting().filter((each) => !each.ticket || isCurrentTicket(each.ticket) || !isOfUser(each))
  const forms = [...others, ...open].filter(({ opening }) => opening.userId).map((each) => onlyRemains(each, typed))
  const left = forms.filter(({ remains }) => remains && isWorthKeeping(remains))
  isOnDevice = left.length > 0
  if (isOnDevice) setLocalStorage(entry, jsonWithDates(left))
}

/** Gives what is at work in the open forms that are half filled. */
const keepOpenForms = (): Promise<void>[] => {
  if (isOnDevice) clearLocalStorage(entry)
  isOnDevice = false
  // A browser asks before it gives a form up.
  if (Platform.OS === 'web' || appState() !== 'background') return []
  const typed = tryTyped()
  try {
    for (const row of formsNow().flatMap(editedRows)) row.isTouched ||= row.ref.draft.record === typed?.record
    const open = halfFilled()
    putOnDevice(open, typed)
    return open.flatMap(({ work, form }) => (work.length ? form.work.ended() : []))
  } finally {
    typed?.takeBack()
  }
}

/**
 * A phone ends an app that rests when it needs the memory, as for the camera, or when the user changes what the app may do. Until
 * they come back to it, the device keeps what they have half filled.
 */
export const keepForRest = () => {
  const working = keepOpenForms()
  // Scripts can still be working out what follows from the last change, and files be on their way.
  if (working.length) void Promise.all(working).then(keepOpenForms)
}
onAppState(keepForRest)

/** What the phone has kept when it ended the app. */
const takeFromDevice = () => {
  if (isOnDevice) return
  const found = asList<WaitingForm>(readWithDates(JSON.stringify(getLocalStorage(entry) ?? null)))
  clearLocalStorage(entry)
  kept = [...kept, ...found.map((each) => ({ ...each, id: ++lastId, ticket: undefined }))]
}

/** Whether the user who has signed in will find a form there that the end of their session interrupted. */
export const isFormWaiting = (): boolean => {
  takeFromDevice()
  return waiting().some((each) => isOfUser(each) && isOfBranch(each))
}

const open = (each: WaitingForm) => {
  const { item, json, from, criteriaDefault, pressed } = each.opening
  if (each.remains) globValue.selectDataViewItemValue = pressed
  navigator.open({ ...item, resumes: each.id }, json, from, criteriaDefault ?? undefined)
  each.ticket = screenTicket()
}

/**
 * Opens the forms that the end of the session interrupted, one over the other, when it is their user who has signed in. In
 * another branch they must not be saved: they wait until the user comes to their own.
 */
export const resumeForm = () => {
  takeFromDevice()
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

const keptFor = (item: MenuItem) => kept.find(({ id }) => id === item.resumes)

/** The interrupted form as it was, for the screen that opens for it. */
export const takeKeptForm = (item: MenuItem): ScreenLoad | undefined => {
  const found = keptFor(item)
  if (!found || !('form' in found)) return undefined
  const { form, values, work } = found
  kept = kept.filter((each) => each !== found)
  form.values.resume()
  Object.assign(globValue, values)
  AppStore.dispatch(updateFloatButton(values.processSelectedTab))
  goOn(form, work)
  return { config: values.mainConfig, data: values.data, expression: values.expression }
}

/** Whether the form is loaded in the place of an interrupted one. */
export const hasRemains = (item: MenuItem) => !!keptFor(item)
/** What is left of that one. */
export const takeRemains = (item: MenuItem): Remains | undefined => {
  const found = keptFor(item)
  kept = kept.filter((each) => each !== found)
  return found?.remains
}
