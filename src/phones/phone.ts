// A phone as strict as a real one. Each rule names where it is written.
import { DeviceEventEmitter, Platform } from 'react-native'
import { queue } from '@/core/order'

/** Milliseconds that a window takes to slide in or away. */
export const slideTime = 500

/** A window of the phone: one of ours, or one of its own such as the photo picker. */
export interface Window {
  id: string
  name: string
  /** What has opened it, and what it has opened. */
  below?: Window
  above?: Window
  /** Until when it slides away. It still counts as open, for its neighbours. */
  goneAt?: number
  /** Its content has gone and it has stayed. */
  isEmpty?: boolean
  depth: number
  onBack?: () => void
  onSeen?: (isSeen: boolean) => void
  answer?: (value: unknown) => void
}

let lastId = 0
const make = (name: string, more: Partial<Window> = {}): Window => ({
  id: `window ${++lastId}`,
  name,
  depth: 0,
  ...more,
})
const now = () => performance.now()
const isIPhone = Platform.OS === 'ios'

/** What a user would tell of: in the order in which it has happened. */
let faults: string[] = []
let root = make('the screen')
/** An iPhone: what lies over the windows that were open when it came (`RNSFullWindowOverlay`). Later ones cover it. */
let over: Window[] = []
/** Android: the windows in the order in which they were opened. */
let pile: Window[] = []
let listeners: ((state: string) => void)[] = []
let state = 'active'
let restedAt = -1
let watched: object[] = []
/** Whether the phone's settings let it find out where it is. */
let hasPositions = true
/** What the user has said when asked for something: yes, or so often no. */
let answers = new Map<string, 'yes' | number>()
/** From then on nobody asks them any more: iPhones after the first no, Android after the second. */
const mostRefusals = isIPhone ? 1 : 2
const permission = (what: string) => {
  const answer = answers.get(what) ?? 0
  const granted = answer === 'yes'
  const canAskAgain = granted || answer < mostRefusals
  return { granted, canAskAgain, status: granted ? 'granted' : answer ? 'denied' : 'undetermined' }
}

const settle = (window = root) => {
  if (window.above?.goneAt !== undefined && window.above.goneAt <= now()) window.above = undefined
  if (window.above) settle(window.above)
}
const chain = (window = root): Window[] => (window.above ? [window, ...chain(window.above)] : [window])

/** Where the phone's own windows open (Expo's `currentViewController`): the topmost one that does not slide away. */
const topmost = () => {
  settle()
  let window = root
  while (window.above && window.above.goneAt === undefined) window = window.above
  return window
}

const isMessage = /^message/
const fault = (text: string) => void faults.push(text)

/**
 * UIKit: one window opens one other; "attempt to present … which is already presenting …" is all that comes of a second one.
 * React Native asks once (`_isPresented = YES`). Until a window has slid away it counts as open (`isBeingDismissed`).
 */
const present = (window: Window, from: Window): boolean => {
  settle()
  const hidden = [...pile, ...over].find(({ name }) => isMessage.test(name))
  if (hidden && !isMessage.test(window.name)) fault(`"${window.name}" covers "${hidden.name}"`)
  if (!isIPhone) {
    pile.push(window)
    return true
  }
  if (from.above) {
    const why = from.above.goneAt === undefined ? 'is open' : 'slides away'
    fault(`"${window.name}" is never seen: "${from.above.name}" ${why}`)
    return false
  }
  from.above = window
  window.below = from
  window.goneAt = undefined
  return true
}

/**
 * UIKit: "calling this method on a view controller lower in the stack dismisses its immediate child". React Native calls it on
 * the window that is to go, whose content is gone by then.
 */
const dismiss = (window: Window): void => {
  settle()
  if (!isIPhone) {
    pile = pile.filter((one) => one !== window)
    return
  }
  const { above, below } = window
  if (above) {
    const isLeaving = above.goneAt !== undefined
    fault(
      `"${window.name}" stays, empty, over the app: ${isLeaving ? `"${above.name}" slides away from it` : `"${above.name}" goes instead`}`,
    )
    window.isEmpty = true
    for (const one of chain(above)) {
      one.goneAt ??= now() + slideTime
      one.onSeen?.(false)
    }
  } else if (below?.above === window) window.goneAt = now() + slideTime
}

// React Native's `Differentiator`: of what one drawing changes, parts go first, the inner ones before the outer ones; then
// others come, the outer ones first.
let leaving: Window[] = []
let coming: [Window, Window | undefined][] = []
const commit = () => {
  const gone = leaving.sort((one, other) => other.depth - one.depth)
  const come = coming.sort(([one], [other]) => one.depth - other.depth)
  leaving = []
  coming = []
  for (const window of gone) dismiss(window)
  for (const [window, around] of come) window.onSeen?.(present(window, around ?? root))
}
const soon = () => void Promise.resolve().then(commit)

const change = (next: string) => {
  if (state === next) return
  state = next
  for (const tell of [...listeners]) tell(next)
}
const inTurn = queue()
/**
 * While a question of the system has the screen, one after the other: an Android app rests (`onHostPause`), one on an iPhone
 * waits (`willResignActive`).
 */
const asking = () =>
  inTurn(async () => {
    change(isIPhone ? 'inactive' : 'background')
    await new Promise((done) => setTimeout(done, 300))
    change('active')
  })

export const phone = {
  make,
  fault,
  /** Whether the user allows what they are asked for. */
  allows: (_what: string) => true,
  faults: () => faults,
  reset: () => {
    faults = []
    root = make('the screen')
    pile = []
    over = []
    state = 'active'
    answers = new Map()
    hasPositions = true
    phone.allows = () => true
  },
  /** An iPhone that is held sideways turns for a window that does not know all ways to hold it. */
  open: (window: Window, around?: Window, turns = true) => {
    if (isIPhone && !turns) fault(`"${window.name}" turns the screen upright`)
    coming.push([window, around])
    soon()
  },
  close: (window: Window) => {
    coming = coming.filter(([one]) => one !== window)
    leaving.push(window)
    soon()
  },
  /** A window of its own above the others, until it is taken away. */
  lay: (window: Window) => {
    over.push(window)
    return () => void (over = over.filter((one) => one !== window))
  },
  /** A page has opened. Pages lie below all windows: one that stays open covers it. */
  page: (name: string) => {
    const before = phone.top()
    // A notice, which has no name, goes by itself.
    if (before === undefined || over.at(-1)?.name === '') return
    const covers = () => phone.top() === before && fault(`the page "${name}" opens below "${phone.windows().at(-1)}"`)
    setTimeout(covers, 2 * slideTime)
  },
  /** The windows over the screen, the topmost last. */
  windows: () => {
    settle()
    return (isIPhone ? chain().slice(1) : pile).map(({ name, isEmpty }) =>
      isEmpty ? `nothing, where "${name}" was` : name,
    )
  },
  /**
   * A window of the phone's own. It tells when the user has answered, when it has gone, or when it can be seen. On Android it
   * is another app's. It waits for `phone.user(…)`.
   */
  own: (name: string, tells: 'answered' | 'gone' | 'seen' = 'answered'): Promise<any> => {
    const window = make(name)
    if (!isIPhone) {
      change('background')
      pile.push(window)
    } else if (!present(window, topmost())) return new Promise(() => {})
    return new Promise((tell, fail) => {
      const done = (value: unknown) => (value instanceof Error ? fail(value) : tell(value))
      if (tells === 'seen') setTimeout(done, slideTime)
      window.answer = (value) => {
        if (!isIPhone) {
          pile = pile.filter((one) => one !== window)
          change('active')
          done(value)
        } else if (tells === 'gone') {
          dismiss(window)
          setTimeout(() => done(value), slideTime)
        } else {
          done(value)
          dismiss(window)
        }
      }
    })
  },
  /** Whether the phone's own window is on top. */
  isOwn: () => {
    settle()
    return !!(isIPhone ? chain() : pile).at(-1)?.answer
  },
  /** What the user does in the phone's own window that is on top; an error: it fails. False when there is none. */
  user: (value?: unknown): boolean => {
    settle()
    const all = isIPhone ? chain() : pile
    const top = all.findLast(({ answer, goneAt }) => answer && goneAt === undefined)
    top?.answer?.(value)
    return !!top
  },
  /** The user leaves the app for a while, and comes back. */
  rest: async () => {
    change('background')
    restedAt = now()
    await new Promise((done) => setTimeout(done, 300))
    change('active')
  },
  restedAt: () => restedAt,
  permission,
  /** The user allows it in the phone's settings, or refuses it there for good. */
  allow: (what: string, isAllowed = true) => void answers.set(what, isAllowed ? 'yes' : mostRefusals),
  /** Android lays its question over the app also when the user has answered long ago: it goes at once (`requestPermissions`). */
  ask: async (what: string) => {
    const { granted, canAskAgain } = permission(what)
    const isOpen = !granted && canAskAgain
    if (isOpen || !isIPhone) await asking()
    if (isOpen) answers.set(what, phone.allows(what) ? 'yes' : Number(answers.get(what) ?? 0) + 1)
    return permission(what)
  },
  /** The user switches positions on or off in the phone's settings. */
  switchPositions: (isOn: boolean) => void (hasPositions = isOn),
  hasPositions: () => hasPositions,
  /** It takes a while. An Android phone offers to switch positions on, each time (`resolveUserSettingsForRequest`). */
  position: async () => {
    if (!permission('position').granted) throw new Error('The position is not allowed')
    if (!hasPositions && !isIPhone) {
      await asking()
      hasPositions = phone.allows('positions')
    }
    if (!hasPositions) throw new Error('Positions are switched off')
    await new Promise((done) => setTimeout(done, 2000))
    return { coords: { latitude: 47.9, longitude: 106.9, accuracy: 20 } }
  },
  /**
   * iOS takes 20 areas, and the package drops the rest silently; Android refuses a list of more than 100 as a whole. While
   * positions are switched off none is watched, without a word.
   */
  watch: (areas: object[]) => {
    if (!permission('position always').granted) throw new Error('The position is not always allowed')
    if (!isIPhone && areas.length > 100) throw new Error('Too many areas')
    watched = hasPositions ? areas.slice(0, isIPhone ? 20 : 100) : []
  },
  areas: () => watched,
  /** The id of the window that takes the presses. */
  top: () => {
    settle()
    return (over.at(-1) ?? (isIPhone ? chain().slice(1).at(-1) : pile.at(-1)))?.id
  },
  state: () => state,
  /** An iPhone with a notch; an Android phone with three buttons below. */
  metrics: () => ({
    frame: { x: 0, y: 0, width: 390, height: 844 },
    insets: { left: 0, right: 0, ...(isIPhone ? { top: 47, bottom: 34 } : { top: 24, bottom: 48 }) },
  }),
  change,
  onChange: (tell: (state: string) => void) => {
    listeners.push(tell)
    return { remove: () => void (listeners = listeners.filter((one) => one !== tell)) }
  },
  /** Android's back button belongs to the topmost window (`ReactModalHostView`), else to the newest listener. */
  back: () => {
    const top = pile.at(-1)
    if (top) top.onBack?.()
    else DeviceEventEmitter.emit('hardwareBackPress')
  },
}
