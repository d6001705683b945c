import { useRef, useSyncExternalStore } from 'react'
import { isUnderOwnWindow, onOwnWindow } from '@/platform/windows'
import { isRootAway } from '../navigationRef'

const closers = new Set<() => void>()
/** What is open belongs to the code that has opened it: no other may answer. */
export const closeDialogs = () => {
  for (const close of closers) close()
}

/** The phone's own window would go in the place of one that closes below it: until it has gone, nothing there changes. */
const useStill = <Content>(content: Content): Content => {
  const last = useRef(content)
  if (!useSyncExternalStore(onOwnWindow, isUnderOwnWindow, isUnderOwnWindow)) last.current = content
  return last.current
}

/**
 * What an app-wide dialog shows now. Everything may open and close it; one component, mounted beside the screens, draws
 * it. While that component is not mounted, opening does nothing, unless the app's root is being made anew. `gone` gets what
 * is shown no longer.
 */
export const appDialog = <Content>(gone?: (content: Content) => void) => {
  let content: Content | undefined
  const drawers = new Set<() => void>()
  let followers: (() => void)[] = []
  const isMounted = () => drawers.size > 0 || isRootAway()
  const set = (next: Content | undefined) => {
    if (!isMounted() || content === next) return
    const before = content
    content = next
    for (const draw of drawers) draw()
    if (before) gone?.(before)
    if (!content) for (const follow of followers.splice(0)) follow()
  }
  const subscribe = (draw: () => void) => {
    drawers.add(draw)
    return () => {
      drawers.delete(draw)
      if (isMounted()) return
      if (content) gone?.(content)
      content = undefined
    }
  }
  const current = () => content
  const close = () => set(undefined)
  closers.add(() => {
    followers = []
    close()
  })
  return {
    open: (next: Content) => set(next),
    close,
    current,
    /** Runs it when nothing is shown: at once, or as soon as the user has closed what is. */
    whenClosed: (follow: () => void) => (content ? void followers.push(follow) : follow()),
    isMounted,
    /** For the component that draws the dialog. */
    useContent: () => useStill(useSyncExternalStore(subscribe, current, current)),
    /** For one that shows above everything. */
    useNow: () => useSyncExternalStore(subscribe, current, current),
  }
}
