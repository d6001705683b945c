import { type ComponentProps, type ComponentType, memo, Suspense, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors, FontSize, Fonts } from '@/core/config'
import { minutesAndSeconds, readDate, secondsOf } from '@/core/dates'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { fontPixel, heightPixel } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { Gradient, palette, radius, readable, soon, space, Txt, textOn } from '@/core/ui'
import { fieldTestID, usePlace } from '../../field/place'
import type { ControlProps } from '../../field/registry'
import { useFieldValue } from '../../field/useField'
import { variantsOf } from '../../field/variants'
import { startedTimer, tellEnd } from './startedTimers'
import { useNow, useSecondsUntil } from './useNow'

const Ring = soon(() => import('./Ring'))

interface FaceProps {
  item: FieldMeta
  seconds: number
  left: number
}

/** A bar that shrinks. */
const GradientLineTimer = ({ item, seconds, left }: FaceProps) => {
  // Scripts read it there.
  useEffect(() => {
    globValue.timer = left
  }, [left])
  return (
    <View role="timer" style={[styles.track, item.containerStyle]}>
      <Gradient style={[styles.fill, { width: `${seconds ? (100 * left) / seconds : 0}%` }]} />
      <Txt style={[styles.barText, { color: left > seconds / 2 ? textOn(Colors.DEFAULT_COLOR) : palette.ink }]}>
        {minutesAndSeconds(left)}
      </Txt>
    </View>
  )
}

/** The ring changes its colour for the last seconds. */
const ringColor = (left: number) => (left > 15 ? Colors.DEFAULT_COLOR : left > 5 ? '#FDC144' : '#FD6F61')

const CircleTimer = ({ item, seconds, left }: FaceProps) => {
  const size = heightPixel(260)
  return (
    <View role="timer" style={[styles.ring, item.containerStyle, { minHeight: size }]}>
      <Suspense fallback={null}>
        <Ring
          size={size}
          part={seconds ? left / seconds : 0}
          color={ringColor(left)}
          trail={`${Colors.DEFAULT_COLOR}20`}
          thickness={heightPixel(15)}
          trailThickness={heightPixel(24)}
        />
      </Suspense>
      <Txt style={styles.ringText}>{minutesAndSeconds(left)}</Txt>
    </View>
  )
}

interface RunningProps {
  item: FieldMeta
  seconds: number
  Face: ComponentType<FaceProps>
}

/** The field's own timer. Its end is told to the form, once. */
const Running = ({ item, seconds, Face }: RunningProps) => {
  const place = usePlace()
  const [timer] = useState(() => startedTimer(place, item, seconds))
  const left = useSecondsUntil(timer.end)
  useEffect(() => {
    if (left === 0) tellEnd(timer, place, item)
  }, [left === 0])
  return <Face item={item} seconds={seconds} left={left} />
}

const units: [name: string, seconds: number, of: number][] = [
  ['date', 86_400, Number.POSITIVE_INFINITY],
  ['hour', 3600, 24],
  ['minute', 60, 60],
  ['second', 1, 60],
]

/** What is left until a moment. Once it has passed, nothing moves any more. */
const DateCountDownTimer = ({ item, value }: { item: FieldMeta; value: unknown }) => {
  useLanguage()
  const target = readDate(value)?.getTime() ?? 0
  const [started] = useState(Date.now)
  const now = useNow(target > started)
  if (!(target > started)) return null
  const left = Math.max(0, Math.floor((target - now) / 1000))
  return (
    <View role="timer" style={[styles.boxes, item.containerStyle]}>
      {units.map(([name, seconds, of]) => (
        <View
          key={name}
          style={[styles.box, { backgroundColor: readable(Colors.DEFAULT_COLOR) }, item.itemContainerStyle]}
        >
          <Txt style={[styles.number, item.style]}>{String(Math.floor(left / seconds) % of).padStart(2, '0')}</Txt>
          <Txt style={[styles.unit, item.labelStyle]}>{translate(name)}</Txt>
        </View>
      ))}
    </View>
  )
}

interface LookProps {
  item: FieldMeta
  value: unknown
}

/** A count-down that ends so many seconds after it has begun. */
const running =
  (Face: ComponentProps<typeof Running>['Face'], secondsIn: (value: unknown) => number): ComponentType<LookProps> =>
  ({ item, value }) => {
    const seconds = secondsIn(value)
    return seconds > 0 ? (
      <Running key={seconds} item={item} seconds={seconds} Face={Face} />
    ) : (
      <Face item={item} seconds={0} left={0} />
    )
  }

const RingTimer = running(CircleTimer, (value) => secondsOf(value) ?? Number(value))
const looks = variantsOf<ComponentType<LookProps>>('RenderTimer', {
  circleTimer: RingTimer,
  gradientLineTimer: running(GradientLineTimer, (value) => 60 * Number(value)),
  dateCountDownTimer: ({ item, value }) => <DateCountDownTimer key={String(value)} item={item} value={value} />,
})

/** A count-down, by what the field holds: minutes for a bar, seconds for a ring, or a moment. */
export const RenderTimer = memo(({ item }: ControlProps) => {
  const place = usePlace()
  const value = useFieldValue(item)
  const Look = looks.of(item.rendertype) ?? RingTimer
  return (
    <View testID={fieldTestID(place, item)}>
      <Look item={item} value={value} />
    </View>
  )
})

const styles = StyleSheet.create({
  track: {
    height: heightPixel(24),
    marginVertical: space.s,
    borderRadius: radius.round,
    overflow: 'hidden',
    justifyContent: 'center',
    backgroundColor: palette.fill,
  },
  fill: { position: 'absolute', left: 0, top: 0, bottom: 0, borderRadius: radius.round },
  barText: { textAlign: 'center', fontSize: FontSize[14], fontFamily: Fonts.nunitoBold, fontVariant: ['tabular-nums'] },
  ring: { alignItems: 'center', justifyContent: 'center', marginVertical: space.l },
  ringText: {
    position: 'absolute',
    fontSize: fontPixel(52),
    lineHeight: fontPixel(64),
    fontFamily: Fonts.nunitoBold,
    fontVariant: ['tabular-nums'],
  },
  boxes: { flexDirection: 'row', justifyContent: 'center', gap: space.s, paddingVertical: space.s },
  box: { minWidth: 58, alignItems: 'center', paddingVertical: space.xs, borderRadius: radius.s },
  number: { color: '#fff', fontSize: fontPixel(18), fontFamily: Fonts.nunitoBold, fontVariant: ['tabular-nums'] },
  unit: { color: '#fff', fontSize: fontPixel(11) },
})
