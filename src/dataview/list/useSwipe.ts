import { useEffect, useRef, useState } from 'react'
import { Animated, PanResponder, type PanResponderGestureState } from 'react-native'

export interface Swiped {
  key: string
  /** How far the row is moved, to the left below 0. */
  offset: Animated.Value
}

/** From where the row was taken up: browsers deliver some moves late, which the sum of all moves would count. */
const movedBy = ({ moveX, x0 }: PanResponderGestureState) => moveX - x0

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
  const [{ panHandlers }] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponderCapture: (_, { dx, dy }) => {
        const isSideways = Math.abs(dx) > 10 && Math.abs(dx) > 2 * Math.abs(dy)
        return latest.current.width > 0 && isSideways && (dx < 0 || !!open.current) && touched.current !== ''
      },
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
        slide(start.current + movedBy(gesture) + gesture.vx * 100 < -width / 2 ? -width : 0)
      },
      onPanResponderTerminate: () => latest.current.slide(0),
      onPanResponderTerminationRequest: () => false,
    }),
  )
  const [touch] = useState(() => (key: string) => void (touched.current = key))
  return { swiped, panHandlers, touch, close: () => slide(0) }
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
