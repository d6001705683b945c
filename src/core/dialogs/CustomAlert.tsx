import { type ReactElement, useEffect, useState } from 'react'
import { isRootAway } from '../navigationRef'
import { latest } from '../order'
import type { Dict } from '../types'
import { Layer } from '../ui/Layer'
import { hasClosedSince } from '../ui/opener'
import { coverWhile } from '../ui/secondPress'
import { afterWord, isMidWord } from '../ui/typing'
import { Message } from '../ui/useSeen'
import { isEmpty } from '../values'
import { AlertBody, ConfirmDialogBody, fetchAlertPictures, InputDialogBody } from './alertBodies'
import { type AlertContent, alertState, hideAlert } from './alertState'
import { DialogExpression, type ExpressionAction } from './DialogExpression'
import { LoaderModal } from './LoaderModal'
import { spoken } from './parts'

export interface AlertOptions {
  /** Dictionary key or text; so is the title. */
  message?: unknown
  messageTitle?: unknown
  type?: 'alert' | 'dialog' | 'withInput' | 'custom' | 'passwordDialog' | (string & {})
  color?: string
  /** In place of the picture that goes with the title. */
  iconName?: string
  /** The affirmative button; of a plain message: it was closed. With an input it gets whether the user accepted, and the text. */
  handler?: (...answer: any[]) => unknown
  /** Gets what is typed in an input, as it is typed: the question can go unanswered, with the session for instance. */
  onText?: (text: string) => void
  renderBody?: () => ReactElement | null
  /** Stays until the user has seen it: messages that come meanwhile follow it. */
  lasting?: boolean
  /** A question about leaving. */
  exit?: boolean
  /** What the two answers of a question say, where "back" and "yes" leave open what happens. */
  answers?: { no: string; yes: string }
  /** Its "yes" loses something: the key Enter alone does not give it. */
  careful?: boolean
  /** The answer that stands out: "yes", where nothing else is said. */
  advised?: 'yes' | 'no'
  config?: Dict
}

type Body = (options: AlertOptions) => ReactElement | null

const question = 'dialog'
const bodies: Record<string, { role: 'dialog' | 'alertdialog'; draw: Body }> = {
  alert: { role: 'alertdialog', draw: (options) => <AlertBody {...options} /> },
  dialog: { role: 'alertdialog', draw: (options) => <ConfirmDialogBody {...options} /> },
  withInput: { role: question, draw: (options) => <InputDialogBody {...options} shown={{}} /> },
  custom: { role: question, draw: ({ renderBody }) => renderBody?.() ?? null },
}

/** Rooms above add the bodies that need them. */
export const registerAlertBody = (type: string, draw: Body) => {
  bodies[type] = { role: question, draw }
}

// "success" is none of them: its words stand below any other heading.
const kinds = ['warning', 'error', 'requestError', 'Анхааруулга']
export const isKind = (text: unknown) => kinds.includes(String(text))

/** The kind of a message is its heading and what it says stands below, whichever way round the two were given. */
const inOrder = (options: AlertOptions): AlertOptions => {
  const { message, messageTitle } = options
  if (!isKind(message) || isKind(messageTitle) || isEmpty(messageTitle)) return options
  return { ...options, message: messageTitle, messageTitle: message }
}

let lastId = 0
const newId = () => ++lastId

/** Lets the dialog before it go, and the screen settle. */
const pause = 300

interface Shown {
  cancel: () => void
}

interface Coming {
  stop: () => void
  since: number
}

/** What waits for a message that must be seen; nothing while there is none. */
let waiting: (() => void)[] | undefined
/** The message that is about to appear. A script can show thousands at once: nobody could see more than the last. */
let coming: Coming | undefined
const atOnce = 20
// Between a loader, or a window that closes, and the message that follows it, the screen stays out of reach. A user in the
// middle of a word goes on with it.
coverWhile(() => !!coming && hasClosedSince(coming.since - pause) && !isMidWord())
/** Functions to call when it is there, or was taken back. */
const expecting: (() => void)[] = []

const arrive = (message: Coming) => {
  if (coming !== message) return
  coming = undefined
  for (const goOn of expecting.splice(0)) goOn()
}

const bring = (content: AlertContent, after: number): Coming => {
  const appear = () => {
    // Of two that have waited for the same word, the later one can be there first.
    if ((alertState.current()?.id ?? 0) < content.id) alertState.open(content)
    arrive(message)
  }
  const message: Coming = { stop: afterWord(appear, after), since: performance.now() }
  coming = message
  return message
}

const release = () => {
  const next = waiting ?? []
  waiting = undefined
  for (const showNext of next) showNext()
}

const Lasting = ({ children }: { children: ReactElement | null }) => {
  useEffect(() => () => void (isRootAway() || release()), [])
  return children
}

const showLater = (options: AlertOptions): Shown => {
  let shown: Shown | undefined
  let isWanted = true
  waiting!.push(() => {
    if (isWanted) shown = show(options)
  })
  return {
    cancel: () => {
      isWanted = false
      shown?.cancel()
    },
  }
}

/** What was shown last is a question of the app: it goes with what it is about. */
let isAsked = false

/** Shows a message or question. The answer takes it back, also before it has appeared. */
const show = (given: AlertOptions): Shown => {
  const options = inOrder(given)
  if (!alertState.isMounted()) return { cancel: () => {} }
  if (LoaderModal.isLoading()) LoaderModal.hide()
  if (waiting) return showLater(options)
  if (options.lasting) waiting = []
  const { type, message, messageTitle } = options
  isAsked = !!type && type !== 'alert'
  const { role, draw } = (Object.hasOwn(bodies, type ?? '') && bodies[type!]) || bodies.alert
  // Where there is a field, the message is its name.
  const words = type === 'withInput' ? [messageTitle] : messageTitle === 'success' ? [message] : [messageTitle, message]
  const body = options.lasting ? <Lasting>{draw(options)}</Lasting> : draw(options)
  const content = { id: newId(), role, label: spoken(...words), body }
  // A handler shows its next message and is then followed by hide(): that must not stop what is still to come.
  if (coming && performance.now() - coming.since < atOnce) coming.stop()
  const awaited = bring(content, pause)
  hideAlert()
  return {
    cancel: () => {
      awaited.stop()
      arrive(awaited)
      if (alertState.current() === content) hideAlert()
      else if (options.lasting) release()
    },
  }
}

/** The question asked last about what the screen shows. One that stays until it is answered is about what was sent. */
let aboutScreen: Shown | undefined

const showNoted = (options: AlertOptions): Shown => {
  const shown = show(options)
  if (!options.lasting && (options.type === 'dialog' || options.type === 'withInput')) aboutScreen = shown
  return shown
}

/** Another record comes: whoever answered now would look at that one. */
const dropQuestion = () => aboutScreen?.cancel()

/** Goes on when the user has closed everything that there is to see until then. */
const afterAll = (goOn: () => void): void => {
  const again = () => afterAll(goOn)
  if (waiting) waiting.push(again)
  else if (coming) expecting.push(again)
  else if (alertState.current()) alertState.whenClosed(again)
  else goOn()
}

const showDialog = (
  type?: string,
  message?: unknown,
  title?: unknown,
  yesFunctionName?: ExpressionAction,
  noFunctionName?: ExpressionAction,
  image?: unknown,
  cancelButtonName?: string,
  doneButtonname?: string,
) => {
  const texts = { title, message, image, cancelButtonName, doneButtonname }
  const body = (
    <Lasting>
      <DialogExpression type={type} yesFunctionName={yesFunctionName} noFunctionName={noFunctionName} {...texts} />
    </Lasting>
  )
  const content: AlertContent = { id: newId(), role: 'alertdialog', label: spoken(title, message), body }
  const open = () => {
    if (!alertState.isMounted()) return
    LoaderModal.hide()
    // A script can wait for the answer.
    waiting = []
    if (isMidWord()) bring(content, 0)
    else alertState.open(content)
  }
  // A message that is still to come would take the question away unanswered.
  if (waiting || coming) afterAll(open)
  else open()
}

/** Something is shown, or will be in a moment. */
const isBusy = () => !!(waiting || coming || alertState.current())

/** Ends when the user has closed what is shown, about to appear, or waiting for that. */
const seen = () => new Promise<void>(afterAll)

const following = latest()
/**
 * Shows a message behind those that are still to be read. Of several that need not be seen, the last one: a clock can try in
 * vain for hours while nobody is there.
 */
const follow = (options: AlertOptions): void => {
  const isWanted = options.lasting ? () => true : following.ask()
  if (isBusy() && !isAsked) afterAll(() => isWanted() && void CustomAlert.show(options))
  else CustomAlert.show(options)
}

/** By then the first screen has its own. */
const quietTime = 2000

const Host = () => {
  const content = alertState.useNow()
  // On a new root the windows below a message come first.
  const [isReady, setReady] = useState(false)
  useEffect(() => {
    setReady(true)
    // What others wait for was closed while the app had no root.
    if (!coming && !alertState.current()) release()
    const timer = setTimeout(fetchAlertPictures, quietTime)
    return () => clearTimeout(timer)
  }, [])
  if (!content || !isReady) return null
  // Each dialog is a window of its own: it starts with empty fields and takes the focus.
  return (
    <Layer key={content.id} onTop role={content.role} label={content.label} onClose={hideAlert}>
      <Message>{content.body}</Message>
    </Layer>
  )
}

/** The one message and question dialog of the app. */
export const CustomAlert = Object.assign(Host, {
  show: showNoted,
  hide: hideAlert,
  dropQuestion,
  showDialog,
  follow,
  seen,
  isBusy,
  isOpen: () => !!alertState.current(),
})
