import { useEffect, useRef, useState } from 'react'
import {
  type GestureResponderEvent,
  type ImageSourcePropType,
  Platform,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { translate } from '@/core/language'
import { Spinner, Txt, useFailed } from '@/core/ui'
import { Pic } from '@/platform/Pic'

interface Props {
  source: ImageSourcePropType
  width: number
  height: number
  /** Its page is the one that is seen. */
  isSeen: boolean
  onZoom: (isZoomed: boolean) => void
  /** A long press, or a pull downwards. */
  onClose: () => void
}

interface Spot {
  x: number
  y: number
}
interface Look extends Spot {
  scale: number
}
const whole: Look = { scale: 1, x: 0, y: 0 }
const closest = 4
const closer = 2.5
const [longPress, doubleTap, still] = [500, 300, 8]
/** So far down it is pulled away. */
const away = 100

const within = (value: number, limit: number) => Math.min(limit, Math.max(-limit, value))

/** In a browser two fingers would bring the whole page closer. */
const ownTouches = (isZoomed: boolean) =>
  Platform.OS === 'web' ? ({ touchAction: isZoomed ? 'none' : 'pan-x' } as ViewStyle) : undefined

/** Two fingers or two taps bring it closer; then one finger moves it. */
export const ZoomedPicture = ({ source, width, height, isSeen, onZoom, onClose }: Props) => {
  const [view, setView] = useState(whole)
  const [pulled, setPulled] = useState(0)
  /** Where the fingers were when they came, and what was seen then. */
  const start = useRef({ x: 0, y: 0, apart: 0, view: whole, hasMoved: false })
  const lastTap = useRef(0)
  const holding = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [isComing, setComing] = useState(true)
  const [failed, noteFailed] = useFailed(source)

  const show = ({ scale, x, y }: Look) => {
    const next = { scale, x: within(x, ((scale - 1) * width) / 2), y: within(y, ((scale - 1) * height) / 2) }
    setView(next)
    if (next.scale > 1 !== view.scale > 1) onZoom(next.scale > 1)
  }
  useEffect(() => {
    if (!isSeen && view.scale > 1) show(whole)
  }, [isSeen])
  const letGo = () => clearTimeout(holding.current)
  useEffect(() => letGo, [])

  /** What lies under the fingers stays there. */
  const zoom = (from: Look, to: number, before: Spot, now = before) => {
    const scale = Math.min(closest, Math.max(1, to))
    const grown = scale / from.scale
    const [x, y] = [before.x - width / 2 - from.x, before.y - height / 2 - from.y]
    show({ scale, x: now.x - width / 2 - x * grown, y: now.y - height / 2 - y * grown })
  }

  const fingers = ({ nativeEvent }: GestureResponderEvent) => {
    const [one, other] = nativeEvent.touches ?? []
    const apart = other ? Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY) : 0
    const [x, y] = other
      ? [(one.pageX + other.pageX) / 2, (one.pageY + other.pageY) / 2]
      : [nativeEvent.pageX, nativeEvent.pageY]
    return { x, y, apart }
  }
  const begin = (event: GestureResponderEvent) => {
    start.current = { ...fingers(event), view, hasMoved: false }
    letGo()
    holding.current = setTimeout(onClose, longPress)
  }
  const move = (event: GestureResponderEvent) => {
    const now = fingers(event)
    // A finger has come or gone: what follows is another movement.
    if (!!now.apart !== !!start.current.apart) {
      start.current = { ...now, view, hasMoved: true }
      setPulled(0)
      return letGo()
    }
    const from = start.current
    const [right, down] = [now.x - from.x, now.y - from.y]
    if (!now.apart && Math.hypot(right, down) < still) return
    from.hasMoved = true
    letGo()
    const { scale, x, y } = from.view
    if (now.apart) zoom(from.view, (scale * now.apart) / from.apart, from, now)
    else if (scale > 1) show({ scale, x: x + right, y: y + down })
    else setPulled(down > Math.abs(right) ? down : 0)
  }
  const end = (event: GestureResponderEvent) => {
    letGo()
    setPulled(0)
    if (pulled > away) onClose()
    if (start.current.hasMoved) return
    const isSecond = Date.now() - lastTap.current < doubleTap
    lastTap.current = isSecond ? 0 : Date.now()
    if (isSecond && view.scale > 1) show(whole)
    else if (isSecond) zoom(whole, closer, fingers(event))
  }
  return (
    <View
      style={[{ width, height, overflow: 'hidden' }, ownTouches(view.scale > 1)]}
      onStartShouldSetResponder={() => true}
      onMoveShouldSetResponder={() => true}
      // The pages are turned by the same movement.
      onResponderTerminationRequest={() => view.scale === 1}
      onResponderGrant={begin}
      onResponderMove={move}
      onResponderRelease={end}
      onResponderTerminate={() => {
        letGo()
        setPulled(0)
      }}
    >
      {isComing && !failed.length ? <Spinner color="#fff" style={styles.instead} /> : null}
      {failed.length ? (
        <View style={styles.instead}>
          <Txt role="alert" style={styles.words}>
            {translate('fileNotShown')}
          </Txt>
        </View>
      ) : (
        <Pic
          alt=""
          source={source}
          resizeMultiplier={closer}
          resizeMode="contain"
          onLoad={() => setComing(false)}
          onError={() => noteFailed('')}
          style={{
            width: '100%',
            height: '100%',
            // A long press is ours; browsers would offer to store the picture.
            pointerEvents: 'none',
            transform: [{ translateX: view.x }, { translateY: view.y + pulled }, { scale: view.scale }],
          }}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  instead: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  words: { color: '#fff' },
})
