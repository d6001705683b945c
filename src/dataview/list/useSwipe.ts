import { useEffect, useRef, useState } from 'react'
import { Animated, PanResponder } from 'react-native'
import { aimedBy, fingerDown, isSideways, movedBy } from '@/core/ui'

/** In milliseconds. */
const sameGesture = 50

export interface Swiped {
  key: string
  /** How far the row is moved, to the left below 0. */
  offset: Animated.Value
}

/**
 * Lets the rows of a list be moved to the left. One responder serves the whole list, so that its rows cost nothing; what
 * holds a row only says that it was touched.
 */
export const useSwipe = (width: number) => {
  const [swiped, setSwiped] = useState<Swiped>()
  const touched = useRef('')
  const open = useRef<Swiped>(undefined)
  const slide = (to: number) => {
    const row = open.current
    if (!row) return
    if (!to) open.current = undefined
    Animated.timing(row.offset, { toValue: to, duration: 160, useNativeDriver: false }).start(() => {
      if (!to) setSwiped((now) => (now === row ? undefined : now))
    })
  }
  const latest = useRef({ width, slide })
  latest.current = { width, slide }
  const start = useRef(0)
  const released = useRef(0)
  const [{ panHandlers }] = useState(() =>
    PanResponder.create({
      // The list hears of a touch before its rows do: one beside them moves none.
      onStartShouldSetPanResponderCapture: (event) => {
        touched.current = ''
        return fingerDown(event)
      },
      onMoveShouldSetPanResponderCapture: (_, gesture) =>
        latest.current.width > 0 && isSideways(gesture) && (gesture.dx < 0 || !!open.current) && touched.current !== '',
      onPanResponderGrant: () => {
        if (open.current?.key !== touched.current) {
          latest.current.slide(0)
          open.current = { key: touched.current, offset: new Animated.Value(0) }
          setSwiped(open.current)
          start.current = 0
        } else start.current = -latest.current.width
      },
      onPanResponderMove: (_, gesture) => {
        const to = start.current + movedBy(gesture)
        open.current?.offset.setValue(Math.min(0, Math.max(-latest.current.width - 24, to)))
      },
      onPanResponderRelease: (_, gesture) => {
        const { width, slide } = latest.current
        released.current = performance.now()
        slide(start.current + aimedBy(gesture) < -width / 2 ? -width : 0)
      },
      onPanResponderTerminate: () => latest.current.slide(0),
      onPanResponderTerminationRequest: () => false,
    }),
  )
  const [touch] = useState(() => (key: string) => void (touched.current = key))
  /** Whether a press on a row means no more than that: beside an open row it only closes that one. */
  const catchPress = () => {
    // A mouse that has moved a row clicks on it in the end.
    if (performance.now() - released.current < sameGesture) return true
    if (!open.current) return false
    slide(0)
    return true
  }
  return { swiped, panHandlers, touch, close: () => slide(0), catchPress }
}

/** Follows the movement of a row; the others listen to nothing. */
export const useOffset = (swiped: Swiped | undefined): number => {
  const [offset, setOffset] = useState(0)
  useEffect(() => {
    if (!swiped) return
    const id = swiped.offset.addListener(({ value }) => setOffset(value))
    return () => {
      swiped.offset.removeListener(id)
      setOffset(0)
    }
  }, [swiped])
  return swiped ? offset : 0
}
