import { Platform } from 'react-native'
import { slide } from './windowTimes'

// An iPhone shows one window after the other, the app's and its own alike: the photos, the camera, files, what can be done
// with a document. One that opens while another slides is never seen. One that closes takes along what lies above it and
// stays itself, empty, over the whole app. So whatever opens a window asks here. Android needs none of this.

/** The phone's own windows that are open. */
const own = new Set<symbol>()
let movedAt = Number.NEGATIVE_INFINITY
const followers = new Set<() => void>()
const tell = () => {
  for (const follow of [...followers]) follow()
}

/** Calls when one of the phone's own windows has opened or closed. */
export const onOwnWindow = (changed: () => void): (() => void) => {
  followers.add(changed)
  return () => void followers.delete(changed)
}
/** While one is open nothing below it may close. */
export const isUnderOwnWindow = () => own.size > 0

/** A window of the app has begun to slide in or away. */
export const windowMoves = () => {
  movedAt = performance.now()
}

/** Runs it as soon as a window may open: at once, if nothing is in its way. Gives the way to stop waiting. */
export const whenStill = (go: () => void): (() => void) => {
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = () => {
    clearTimeout(timer)
    const wait = Math.min(slide, movedAt + slide - performance.now())
    if (own.size) return
    if (wait > 0) {
      timer = setTimeout(look, wait)
      return
    }
    stop()
    go()
  }
  const unfollow = onOwnWindow(look)
  const stop = () => {
    clearTimeout(timer)
    unfollow()
  }
  look()
  return stop
}

/** For a window that the phone opens by itself. Gives what has to be called when it closes. */
export const ownWindowOpens = (): (() => void) => {
  if (Platform.OS !== 'ios') return () => {}
  const window = Symbol()
  own.add(window)
  tell()
  // Until it has slid away it counts as open.
  return () => void setTimeout(() => own.delete(window) && tell(), slide)
}

/** A touch in the app tells that no window of the phone lies above it: some never say that they have closed. */
export const appTouched = () => {
  if (!own.size) return
  own.clear()
  tell()
}

/** What was chosen to open it may close its own window in the same moment. */
const moment = 50

/** Opens a window of the phone's own, as soon as it can be seen. */
export const inOwnWindow = async <Answer>(show: () => Promise<Answer>): Promise<Answer> => {
  if (Platform.OS !== 'ios') return show()
  await new Promise((done) => setTimeout(done, moment))
  const closed = await new Promise<() => void>((opens) => whenStill(() => opens(ownWindowOpens())))
  return show().finally(closed)
}
