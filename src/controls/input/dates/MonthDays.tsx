import { useEffect, useRef } from 'react'
import { type HostInstance, Platform, StyleSheet, View, type ViewProps } from 'react-native'
import { Colors } from '@/core/config'
import { formatDate, weekdayNames } from '@/core/dates'
import { translate, translateWith } from '@/core/language'
import type { Dict } from '@/core/types'
import { Box, barInk, Press, palette, radius, readable, solid, space, Txt, textOn, touch } from '@/core/ui'
import { addDays, addMonths, dayDate, firstDay, lastDay, longDay, weeksOf } from './days'

/** What there is on a day. */
export interface DayMark {
  /** A dot in each of these colours. */
  colors: string[]
  count: number
}

const steps: Record<string, (day: string) => string> = {
  ArrowLeft: (day) => addDays(day, -1),
  ArrowRight: (day) => addDays(day, 1),
  ArrowUp: (day) => addDays(day, -7),
  ArrowDown: (day) => addDays(day, 7),
  PageUp: (day) => addMonths(day, -1),
  PageDown: (day) => addMonths(day, 1),
}

interface Props {
  /** The day on which the arrow keys stand. Its month is the one that shows. */
  cursor: string
  onMove: (day: string) => void
  /** The first and the last of the chosen days. */
  from?: string
  to?: string
  marks?: Dict<DayMark>
  /** Says how much there is on a day, in place of dots. */
  counts?: boolean
  /** It lies on the company's colours. */
  onBand?: boolean
  /** The arrow keys serve at once. */
  autoFocus?: boolean
  onPress: (day: string) => void
}

/** The days of one month, week by week. */
export const MonthDays = (props: Props) => {
  const { cursor, onMove, from = '', to = from, marks = {}, counts, onBand, autoFocus, onPress } = props
  const today = formatDate(new Date())
  const month = cursor.slice(0, 7)
  const cell = useRef<HostInstance>(null)
  const byKey = useRef(Platform.OS === 'web' && !!autoFocus)
  useEffect(() => {
    if (byKey.current) cell.current?.focus()
    byKey.current = false
  }, [cursor])
  const onKeyDown: ViewProps['onKeyDown'] = (event) => {
    const step = steps[event.nativeEvent.key]
    if (!step) return
    event.preventDefault()
    byKey.current = true
    onMove(step(cursor))
  }

  const accent = Colors.DEFAULT_COLOR
  const ground = onBand ? barInk() : solid(accent)
  const chosenInk = onBand ? readable(accent) : textOn(accent)
  const ink = onBand ? barInk() : undefined
  const drawDay = (day: string) => {
    const edge = day === from || day === to
    const between = day > from && day < to
    const outside = day.slice(0, 7) !== month
    const mark = marks[day]
    return (
      <Press
        key={day}
        ref={day === cursor ? cell : undefined}
        label={mark ? `${longDay(day)}, ${translateWith('onThisDay', mark.count)}` : longDay(day)}
        aria-selected={edge || between}
        tabIndex={day === cursor ? 0 : -1}
        disabled={day < firstDay || day > lastDay}
        testID={outside ? undefined : `day-${day}`}
        style={[styles.cell, counts && styles.tall]}
        onPress={() => {
          onMove(day)
          onPress(day)
        }}
      >
        {(edge || between) && from < to ? (
          <View
            style={[
              styles.band,
              { backgroundColor: `${accent}26` },
              day === from && styles.begun,
              day === to && styles.ended,
            ]}
          />
        ) : null}
        <Box style={[styles.day, edge && { backgroundColor: ground }]}>
          <Txt
            allowFontScaling={false}
            style={[
              !!ink && { color: ink },
              outside && (ink ? styles.dim : styles.outside),
              day === today && [styles.today, !ink && { color: readable(accent) }],
              edge && { color: chosenInk },
            ]}
          >
            {dayDate(day).getDate()}
          </Txt>
          {mark && !counts ? (
            <View style={styles.dots}>
              {mark.colors.slice(0, 3).map((color) => (
                <View
                  key={color}
                  style={[
                    styles.dot,
                    { backgroundColor: edge ? chosenInk : color },
                    !!ink && !edge && [styles.ringed, { borderColor: ink }],
                  ]}
                />
              ))}
            </View>
          ) : null}
        </Box>
        {mark && counts ? (
          <Box style={[styles.count, { backgroundColor: solid(mark.colors[0]) }]}>
            <Txt aria-hidden kind="small" allowFontScaling={false} style={{ color: textOn(mark.colors[0]) }}>
              {mark.count}
            </Txt>
          </Box>
        ) : null}
      </Press>
    )
  }
  return (
    <View>
      <View style={styles.week}>
        {weekdayNames.map((name) => (
          <Txt key={name} kind="label" aria-hidden style={[styles.weekday, !!ink && { color: ink }]}>
            {`${translate(name)}.`}
          </Txt>
        ))}
      </View>
      <View {...(Platform.OS === 'web' && { onKeyDown })}>
        {weeksOf(cursor).map((week) => (
          <View key={week[0]} style={styles.week}>
            {week.map(drawDay)}
          </View>
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center', paddingVertical: space.xs },
  cell: { flex: 1, height: touch, alignItems: 'center', justifyContent: 'center' },
  tall: { height: 64, justifyContent: 'flex-start' },
  day: { width: 36, height: 36, borderRadius: radius.round, alignItems: 'center', justifyContent: 'center' },
  /** Joins the days of a range. */
  band: { position: 'absolute', left: 0, right: 0, height: 36 },
  begun: { left: '50%' },
  ended: { right: '50%' },
  outside: { color: palette.faint },
  dim: { opacity: 0.7 },
  today: { fontWeight: '700' },
  dots: { position: 'absolute', bottom: 3, flexDirection: 'row', gap: 2 },
  dot: { width: 5, height: 5, borderRadius: 3 },
  /** Its colour may be near that of the band. */
  ringed: { width: 8, height: 8, borderRadius: 4, borderWidth: 1.5 },
  count: {
    minWidth: 22,
    height: 22,
    paddingHorizontal: space.xs,
    borderRadius: radius.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
})
