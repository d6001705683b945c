import { useEffect, useMemo, useRef } from 'react'
import { ScrollView, type ScrollViewInstance, StyleSheet, View } from 'react-native'
import { dayDate, longDay } from '@/controls/input/dates/days'
import { Colors } from '@/core/config'
import { formatDate, weekdayNames } from '@/core/dates'
import { translate, translateWith } from '@/core/language'
import { Press, palette, radius, readable, solid, space, Txt, textOn, useRoom } from '@/core/ui'
import { type EventBlock, eventBlocks, type TimedEvent, timeRange } from './events'

const hourHeight = 52
const gutter = 40
const heightOf = (minutes: number) => (minutes * hourHeight) / 60
/** Eight o'clock, with the whole of its name. */
const opensAt = 8 * hourHeight - 10
/** What is lower, as most lessons are, has its time beside its name, or smaller letters where there is no room for that. */
const twoLines = 40
const hours = Array.from({ length: 24 }, (_, hour) => hour)

interface Props {
  days: string[]
  events: TimedEvent[]
  /** Part of a page that scrolls. */
  fitted?: boolean
  onPress: (events: TimedEvent[], day: string) => void
}

/** Overlapping events side by side are no narrower: something of their names can be read. */
const leastLane = 40

/** A column in which the words of most names fit, in letters of the usual size. */
const roomForNames = 100

interface BlockProps {
  block: EventBlock
  /** It stands among other days. */
  day?: string
  width: number
  onPress: () => void
}

/** An event, or how many there are that found no room of their own. */
const DrawnBlock = ({ block, day, width, onPress }: BlockProps) => {
  const { events, from, to, lane, lanes } = block
  const [event] = events
  const isOne = events.length === 1
  const ground = isOne ? solid(event.color) : palette.fill
  const color = isOne ? textOn(ground) : palette.ink
  const name = isOne ? `${event.title}, ${timeRange(event)}` : translateWith('onThisDay', events.length)
  const [top, height] = [heightOf(from), heightOf(to - from) - 2]
  const isLow = height < twoLines
  const isBeside = isLow && width > 2 * roomForNames
  const isNarrow = width < roomForNames || (isLow && !isBeside)
  // What goes on since the night is named where it is seen at once.
  const unseen = top + height > opensAt + twoLines ? Math.max(0, opensAt - top) : 0
  return (
    <Press
      label={day ? `${name}, ${longDay(day)}` : name}
      style={[
        styles.event,
        isBeside && styles.beside,
        {
          top,
          height,
          paddingTop: 2 + unseen,
          left: `${(100 * lane) / lanes}%`,
          width: `${100 / lanes}%`,
          backgroundColor: ground,
        },
      ]}
      onPress={onPress}
    >
      <Txt
        aria-hidden
        kind="small"
        allowFontScaling={false}
        numberOfLines={isBeside ? 1 : undefined}
        style={[isNarrow ? styles.narrow : styles.wide, isBeside && styles.shrinks, { color }]}
      >
        {isOne ? `${event.title} ` : `+${events.length}`}
      </Txt>
      {isOne ? (
        <Txt
          aria-hidden
          kind="small"
          allowFontScaling={false}
          style={[isNarrow && styles.narrow, { flexShrink: 0, color }]}
        >
          {timeRange(event)}
        </Txt>
      ) : null}
    </Press>
  )
}

/** One day or several beside each other, hour by hour. */
export const HourGrid = ({ days, events, fitted, onPress }: Props) => {
  const today = formatDate(new Date())
  const columnWidth = (useRoom().width - gutter) / days.length
  const most = Math.max(2, Math.floor(columnWidth / leastLane))
  const columns = useMemo(
    () => days.map((day) => ({ day, blocks: eventBlocks(events, day, most) })),
    [days, events, most],
  )
  const isEmpty = columns.every(({ blocks }) => !blocks.length)
  const scroller = useRef<ScrollViewInstance>(null)
  useEffect(() => {
    scroller.current?.scrollTo({ y: opensAt, animated: false })
  }, [])
  return (
    <View style={fitted ? styles.fitted : styles.whole}>
      <View style={styles.head}>
        {days.map((day) => (
          <View key={day} aria-label={longDay(day)} style={styles.column}>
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
      <ScrollView
        ref={scroller}
        // Without anything to press in it, keys reach it only so.
        tabIndex={isEmpty ? 0 : undefined}
        nestedScrollEnabled
        contentOffset={{ x: 0, y: opensAt }}
        style={styles.scroller}
      >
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
                {blocks.map((block, index) => (
                  <DrawnBlock
                    key={String(block.events[0].row.id ?? index)}
                    block={block}
                    day={days.length > 1 ? day : undefined}
                    width={columnWidth / block.lanes}
                    onPress={() => onPress(block.events, day)}
                  />
                ))}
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
  beside: { flexDirection: 'row', gap: space.xs },
  // A long name ends before the time beside it.
  shrinks: { flexShrink: 1 },
  narrow: { fontSize: 10, lineHeight: 12 },
  wide: { fontWeight: '700' },
})
