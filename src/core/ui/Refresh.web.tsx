import { type ReactNode, useEffect, useRef, useState } from 'react'
import { type HostInstance, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Colors } from '../config'
import { Icon } from './Icon'
import { palette, shadow } from './look'
import { Spinner } from './Spinner'

/** So far a finger pulls; the sign follows it half the way. */
const far = 130
const size = 40

/** The finger moves something else: an inner part that scrolls, a map, a signature. */
const isTaken = (target: EventTarget | null, frame: Element) => {
  for (let at = target as Element | null; at && at !== frame; at = at.parentElement)
    if (at.scrollTop > 0 || getComputedStyle(at).touchAction === 'none') return true
  return false
}

interface Props {
  refreshing: boolean
  onRefresh?: () => void
  /** The scroller hands itself over, with its place. */
  children?: ReactNode
  style?: StyleProp<ViewStyle>
}

/** Browsers have no such sign of their own, other than the one that loads the whole app anew. */
export const Refresh = ({ refreshing, onRefresh, children, style }: Props) => {
  const frame = useRef<HostInstance>(null)
  const [pulled, setPulled] = useState(0)
  const refresh = useRef(onRefresh)
  // Once is enough.
  refresh.current = refreshing ? undefined : onRefresh
  useEffect(() => {
    const element = frame.current as unknown as HTMLElement
    let from: Touch | undefined
    let way = 0
    const start = ({ touches, target }: TouchEvent) => {
      from = touches.length === 1 && !isTaken(target, element) ? touches[0] : undefined
    }
    const move = (event: TouchEvent) => {
      if (!from) return
      const [{ clientX, clientY }] = event.touches
      const down = clientY - from.clientY
      // The first movement tells what the finger wants; the browser is told whose it is.
      if (!way && down <= Math.abs(clientX - from.clientX)) from = undefined
      else if (event.cancelable) {
        event.preventDefault()
        // The button under the finger lets go, as it does when something scrolls.
        if (!way) element.firstElementChild?.dispatchEvent(new Event('scroll'))
        way = Math.max(1, down)
        setPulled(Math.min(way, 1.5 * far))
      }
    }
    const end = ({ type }: TouchEvent) => {
      if (type === 'touchend' && way > far) refresh.current?.()
      from = undefined
      way = 0
      setPulled(0)
    }
    element.addEventListener('touchstart', start, { passive: true })
    element.addEventListener('touchmove', move, { passive: false })
    element.addEventListener('touchend', end)
    element.addEventListener('touchcancel', end)
    return () => {
      element.removeEventListener('touchstart', start)
      element.removeEventListener('touchmove', move)
      element.removeEventListener('touchend', end)
      element.removeEventListener('touchcancel', end)
    }
  }, [])
  const place = refreshing ? far : pulled
  return (
    <View ref={frame} style={[style, styles.frame]}>
      {children}
      {place ? (
        <View
          aria-hidden
          style={[
            styles.sign,
            {
              opacity: Math.min(1, place / far),
              transform: [{ translateY: place / 2 }, { rotate: `${2 * place}deg` }],
            },
          ]}
        >
          {refreshing ? (
            <Spinner size="small" delay={0} label="" />
          ) : (
            <Icon name="redo" size={16} color={Colors.DEFAULT_COLOR} />
          )}
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  sign: {
    position: 'absolute',
    top: -size,
    alignSelf: 'center',
    width: size,
    height: size,
    borderRadius: size / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.card,
    pointerEvents: 'none',
    ...shadow.raised,
  },
})
