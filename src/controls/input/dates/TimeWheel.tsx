import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import {
  type HostInstance,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native'
import { Colors } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { palette, radius, solid, space, Txt, textOn } from '@/core/ui'
import { isText } from '@/platform/textKey'
import { Choice } from '../choice/Choice'

const two = (value: number) => String(value).padStart(2, '0')
const hours = Array.from({ length: 24 }, (_, hour) => hour)
const rowHeight = 44
const rows = 4

interface ColumnProps {
  label: string
  values: number[]
  value: number
  autoFocus?: boolean
  onChange: (value: number) => void
  /** What has been typed in one go. */
  onType: (text: string) => void
}

/** In milliseconds. What is typed later begins anew. */
const pause = 2000

const Column = ({ label, values, value, autoFocus, onChange, onType }: ColumnProps) => {
  const list = useRef<ScrollViewInstance>(null)
  const chosen = useRef<HostInstance>(null)
  const movedBy = useRef<'hand' | 'key'>(undefined)
  const index = values.indexOf(value)
  const [start] = useState({ x: 0, y: index * rowHeight })
  const turnedTo = useRef<number>(undefined)
  // At once: a column that is turning would be set back to where it has been.
  useLayoutEffect(() => {
    if (movedBy.current === 'key') chosen.current?.focus()
    if (turnedTo.current !== index) list.current?.scrollTo({ y: index * rowHeight, animated: false })
    turnedTo.current = index
  }, [index])
  useEffect(() => {
    if (autoFocus && Platform.OS === 'web') chosen.current?.focus()
  }, [])
  const typed = useRef({ text: '', at: 0 })
  const onKeyDown: ViewProps['onKeyDown'] = (event) => {
    const { key } = event.nativeEvent
    const step = { ArrowDown: 1, ArrowUp: -1 }[key]
    const isTyped = /[\d:]/.test(key) && isText(event.nativeEvent)
    if (!step && !isTyped) return
    event.preventDefault()
    movedBy.current = 'key'
    if (step) return onChange(values[(index + step + values.length) % values.length])
    const { text, at } = typed.current
    const now = performance.now()
    typed.current = { text: now - at < pause ? text + key : key, at: now }
    onType(typed.current.text)
  }
  const byHand = () => {
    movedBy.current = 'hand'
  }
  // What has been turned into the place of the chosen one is chosen.
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (movedBy.current !== 'hand') return
    const next = Math.round(nativeEvent.contentOffset.y / rowHeight)
    if (next === turnedTo.current || !(next in values)) return
    turnedTo.current = next
    onChange(values[next])
  }
  return (
    <View style={styles.column} onKeyDown={onKeyDown}>
      <Txt kind="label" style={styles.label}>
        {label}
      </Txt>
      <ScrollView
        ref={list}
        style={styles.list}
        contentContainerStyle={styles.values}
        snapToInterval={rowHeight}
        contentOffset={start}
        scrollEventThrottle={16}
        onScroll={onScroll}
        {...({ onTouchStart: byHand, onWheel: byHand } as { onTouchStart: () => void })}
        showsVerticalScrollIndicator={false}
        nestedScrollEnabled
        role={'listbox' as 'list'}
        aria-label={label}
      >
        {values.map((each) => {
          const on = each === value
          return (
            <Choice
              key={each}
              ref={on ? chosen : undefined}
              role="option"
              on={on}
              tabIndex={on ? 0 : -1}
              style={[styles.value, on && { backgroundColor: solid(Colors.DEFAULT_COLOR) }]}
              onPress={() => onChange(each)}
            >
              <Txt kind="heading" allowFontScaling={false} style={on && { color: textOn(Colors.DEFAULT_COLOR) }}>
                {two(each)}
              </Txt>
            </Choice>
          )
        })}
      </ScrollView>
    </View>
  )
}

interface Props {
  date: Date
  /** Minutes between two choices. A time that lies between them can be kept. */
  step: number
  /** The arrow keys serve at once. */
  autoFocus?: boolean
  /** Either can still be turning when the other one changes. */
  onChange: (hour?: number, minute?: number) => void
}

/** Hour and minute, each chosen from a column. */
export const TimeWheel = ({ date, step, autoFocus, onChange }: Props) => {
  useLanguage()
  const [hour, minute] = [date.getHours(), date.getMinutes()]
  const [own] = useState(minute)
  const minutes = Array.from({ length: 60 }, (_, each) => each).filter((each) => each % step === 0 || each === own)
  const typedMinute = (text: string) => {
    const last = text.match(/[0-5]?\d/g)?.at(-1)
    return minutes.find((each) => each === Number(last))
  }
  return (
    <View style={styles.wheel}>
      <Column
        label={translate('hour')}
        values={hours}
        value={hour}
        autoFocus={autoFocus}
        onChange={onChange}
        // Minutes can follow at once: 16:30, 1630 or 930.
        onType={(text) => {
          const [, typed, more] = /^(2[0-3]|[01]?\d)(.*)/.exec(text) ?? []
          if (typed) onChange(Number(typed), typedMinute(more))
        }}
      />
      <Column
        label={translate('minute')}
        values={minutes}
        value={minute}
        onChange={(next) => onChange(undefined, next)}
        onType={(text) => onChange(undefined, typedMinute(text))}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  wheel: { flexDirection: 'row', gap: space.m },
  column: { flex: 1, gap: space.xs },
  label: { textAlign: 'center' },
  // Browsers come to rest at the beginning of a value.
  list: {
    height: rows * rowHeight,
    borderRadius: radius.m,
    backgroundColor: palette.ground,
    scrollSnapType: 'y mandatory',
    scrollPaddingTop: rowHeight,
  } as ViewStyle,
  // The first and the last one can be turned there, too.
  values: { paddingTop: rowHeight, paddingBottom: (rows - 2) * rowHeight },
  value: {
    height: rowHeight,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    scrollSnapAlign: 'start',
  } as ViewStyle,
})
