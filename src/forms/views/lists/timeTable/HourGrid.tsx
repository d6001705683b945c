import { useEffect, useMemo, useRef } from 'react'
import { ScrollView, type ScrollViewInstance, StyleSheet, View } from 'react-native'
import { dayDate, dayName } from '@/controls/input/dates/days'
import { Colors } from '@/core/config'
import { formatDate, weekdayNames } from '@/core/dates'
import { translate } from '@/core/language'
import { Press, palette, radius, readable, solid, space, Txt, textOn } from '@/core/ui'
import { blocksOf, type TimedEvent, timeRange } from './events'

const hourHeight = 52
const gutter = 40
/** Eight o'clock, with the whole of its name. */
const opensAt = 8 * hourHeight - 10
const hours = Array.from({ length: 24 }, (_, hour) => hour)

interface Props {
  days: string[]
  events: TimedEvent[]
  /** Part of a page that scrolls. */
  fitted?: boolean
  onPress: (event: TimedEvent) => void
}

/** One day or several beside each other, hour by hour. */
export const HourGrid = ({ days, events, fitted, onPress }: Props) => {
  const today = formatDate(new Date())
  const columns = useMemo(() => days.map((day) => ({ day, blocks: blocksOf(events, day) })), [days, events])
  const scroller = useRef<ScrollViewInstance>(null)
  useEffect(() => {
    scroller.current?.scrollTo({ y: opensAt, animated: false })
  }, [])
  const isNarrow = days.length > 1
  return (
    <View style={fitted ? styles.fitted : styles.whole}>
      <View style={styles.head}>
        {days.map((day) => (
          <View key={day} aria-label={dayName(day)} style={styles.column}>
            <Txt kind="small" allowFontScaling={false} style={styles.centred}>
              {translate(weekdayNames[(dayDate(day).getDay() + 6) % 7])}
            </Txt>
            <Txt
              kind="heading"
              allowFontScaling={false}
              style={[styles.centred, day === today && { color: readable(Colors.DEFAULT_COLOR) }]}
            >
              {dayDate(day).getDate()}
            </Txt>
          </View>
        ))}
      </View>
      <ScrollView ref={scroller} nestedScrollEnabled contentOffset={{ x: 0, y: opensAt }} style={styles.scroller}>
        <View style={styles.hours}>
          {hours.map((hour) => (
            <View key={hour} style={[styles.hour, { top: hour * hourHeight }]}>
              {hour ? (
                <Txt kind="small" allowFontScaling={false} style={styles.time}>
                  {`${String(hour).padStart(2, '0')}:00`}
                </Txt>
              ) : null}
            </View>
          ))}
          <View style={styles.columns}>
            {columns.map(({ day, blocks }) => (
              <View key={day} style={[styles.column, styles.day]}>
                {blocks.map(({ event, from, to, lane, lanes }, index) => {
                  const ground = solid(event.color)
                  const color = textOn(ground)
                  return (
                    <Press
                      key={String(event.row.id ?? index)}
                      label={`${event.title}, ${timeRange(event)}${isNarrow ? `, ${dayName(day)}` : ''}`}
                      style={[
                        styles.event,
                        {
                          top: (from * hourHeight) / 60,
                          height: ((to - from) * hourHeight) / 60 - 2,
                          left: `${(100 * lane) / lanes}%`,
                          width: `${100 / lanes}%`,
                          backgroundColor: ground,
                        },
                      ]}
                      onPress={() => onPress(event)}
                    >
                      <Txt
                        aria-hidden
                        kind="small"
                        allowFontScaling={false}
                        style={[isNarrow ? styles.narrow : styles.wide, { color }]}
                      >
                        {`${event.title} `}
                      </Txt>
                      <Txt
                        aria-hidden
                        kind="small"
                        allowFontScaling={false}
                        style={[isNarrow && styles.narrow, { color }]}
                      >
                        {timeRange(event)}
                      </Txt>
                    </Press>
                  )
                })}
              </View>
            ))}
          </View>
        </View>
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  whole: { flex: 1 },
  fitted: { height: 480 },
  head: {
    flexDirection: 'row',
    paddingLeft: gutter,
    paddingBottom: space.xs,
    borderBottomWidth: 1,
    borderColor: palette.line,
  },
  scroller: { flex: 1 },
  hours: { height: 24 * hourHeight },
  hour: { position: 'absolute', left: gutter, right: 0, height: 1, backgroundColor: palette.line },
  time: { position: 'absolute', left: -gutter, width: gutter - space.xs, top: -8, textAlign: 'right' },
  columns: { position: 'absolute', top: 0, bottom: 0, left: gutter, right: 0, flexDirection: 'row' },
  column: { flex: 1 },
  day: { borderLeftWidth: 1, borderColor: palette.line },
  centred: { textAlign: 'center' },
  event: {
    position: 'absolute',
    paddingHorizontal: 3,
    paddingVertical: 2,
    borderRadius: radius.s,
    borderWidth: 1,
    borderColor: palette.card,
    overflow: 'hidden',
  },
  narrow: { fontSize: 10, lineHeight: 12 },
  wide: { fontWeight: '700' },
})
