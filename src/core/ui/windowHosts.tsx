import { createContext, type ReactNode, useContext, useEffect, useId, useLayoutEffect, useState } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { followed } from '../followed'

// iOS presents one native window at a time, and another one only from within it: one that stands beside an open one never
// appears. What opens app-wide is therefore drawn inside the topmost window, if there is one.

/** Ids of the native windows that are open, the topmost last. */
const open = followed<readonly string[]>([])
/** What is drawn in a window for others: by window and by who has lent it. */
const guests = followed<Readonly<Record<string, ReactNode>>>({})

/** Whoever is drawn within a window opens his own from there. */
const Within = createContext(false)

/** The window in which another one has to be drawn. When that one closes, it moves on. */
export const useWindowAround = (): string | undefined => {
  const isWithin = useContext(Within)
  const isAlone = isWithin || Platform.OS !== 'ios'
  const topmost = () => (isAlone ? undefined : open.now().at(-1))
  const [around, setAround] = useState(topmost)
  useEffect(() => {
    if (!around) return
    const moveOn = () => {
      if (open.now().includes(around)) return
      // Once: the next one to open may be its own.
      stop()
      setAround(topmost())
    }
    const stop = open.subscribe(moveOn)
    // It may have closed in the moment in which this one opened.
    moveOn()
    return stop
  }, [around])
  return around
}

/** Draws the window inside another one. */
export const Guest = ({ around, children }: { around: string; children: ReactNode }) => {
  const key = `${around} ${useId()}`
  useLayoutEffect(() => guests.set({ ...guests.now(), [key]: children }))
  useEffect(
    () => () => {
      const { [key]: _, ...others } = guests.now()
      guests.set(others)
    },
    [key],
  )
  return null
}

/** The content of a native window, with all that others have to draw in it. */
export const WindowContent = ({ children }: { children: ReactNode }) => {
  const id = useId()
  const lent = guests.use()
  useLayoutEffect(() => {
    open.set([...open.now(), id])
    return () => open.set(open.now().filter((other) => other !== id))
  }, [id])
  return (
    <Within.Provider value>
      {children}
      {Object.entries(lent).map(([key, guest]) =>
        key.startsWith(`${id} `) ? (
          <View key={key} style={StyleSheet.absoluteFill}>
            {guest}
          </View>
        ) : null,
      )}
    </Within.Provider>
  )
}
