import { useEffect, useRef, useState } from 'react'
import { type HostInstance, Platform, StyleSheet, View, type ViewProps } from 'react-native'
import { Colors } from '@/core/config'
import { formatDate, monthNames, weekdayNames } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import { Icon, Press, palette, radius, readable, solid, space, Txt, textOn, touch } from '@/core/ui'
import { addDays, addMonths, dayDate, dayName, firstDay, lastDay, weeksOf, withinBounds } from './days'
import { YearMonth } from './YearMonth'

interface Props {
  /** The chosen day, or the first and the last of several. */
  from?: string
  to?: string
  /** Opens on this day's month. */
  opensAt?: string
  onPress: (day: string) => void
}

const steps: Record<string, (day: string) => string> = {
  ArrowLeft: (day) => addDays(day, -1),
  ArrowRight: (day) => addDays(day, 1),
  ArrowUp: (day) => addDays(day, -7),
  ArrowDown: (day) => addDays(day, 7),
  PageUp: (day) => addMonths(day, -1),
  PageDown: (day) => addMonths(day, 1),
}

/** One month, to choose a day or a range of days from. Its title leads to other years. */
export const MonthGrid = ({ from = '', to = from, opensAt, onPress }: Props) => {
  const language = useLanguage()
  const today = formatDate(new Date())
  // The day on which the arrow keys stand; its month is the one that shows.
  const [cursor, setCursor] = useState(withinBounds(opensAt || from || today))
  const [choosesYear, setChoosesYear] = useState(false)
  // In a browser the arrow keys serve at once.
  const [byKey, setByKey] = useState(Platform.OS === 'web')
  const cell = useRef<HostInstance>(null)
  useEffect(() => {
    if (byKey) cell.current?.focus()
  }, [cursor, byKey])

  const go = (day: string, withKey = false) => {
    setByKey(withKey)
    setCursor(withinBounds(day))
  }
  const onKeyDown: ViewProps['onKeyDown'] = (event) => {
    const step = steps[event.nativeEvent.key]
    if (!step) return
    event.preventDefault()
    go(step(cursor), true)
  }
  const month = cursor.slice(0, 7)
  const year = month.slice(0, 4)
  const monthName = translate(monthNames[dayDate(cursor).getMonth()])
  const accent = Colors.DEFAULT_COLOR
  const arrow = (icon: string, label: string, count: number) => (
    <Press label={translate(label)} style={styles.arrow} onPress={() => go(addMonths(cursor, count))}>
      <Icon name={icon} size={15} color={readable(accent)} />
    </Press>
  )
  if (choosesYear) {
    return (
      <YearMonth
        day={cursor}
        onChoose={(day) => {
          go(day, Platform.OS === 'web')
          setChoosesYear(false)
        }}
      />
    )
  }
  return (
    <View>
      <View style={styles.head}>
        {arrow('chevron-left', 'prev', -1)}
        <Press style={styles.title} onPress={() => setChoosesYear(true)}>
          <Txt kind="heading" aria-live="polite">
            {language === 'en' ? `${monthName} ${year}` : `${year} оны ${monthName}`}
          </Txt>
          <Icon name="chevron-down" size={11} />
        </Press>
        {arrow('chevron-right', 'next', 1)}
      </View>
      <View style={styles.week}>
        {weekdayNames.map((name) => (
          <Txt key={name} kind="label" aria-hidden style={styles.weekday}>
            {`${translate(name)}.`}
          </Txt>
        ))}
      </View>
      <View {...(Platform.OS === 'web' && { onKeyDown })}>
        {weeksOf(cursor).map((week) => (
          <View key={week[0]} style={styles.week}>
            {week.map((day) => {
              const edge = day === from || day === to
              const between = day > from && day < to
              const outside = day.slice(0, 7) !== month
              return (
                <Press
                  key={day}
                  ref={day === cursor ? cell : undefined}
                  label={dayName(day)}
                  aria-selected={edge || between}
                  tabIndex={day === cursor ? 0 : -1}
                  disabled={day < firstDay || day > lastDay}
                  testID={outside ? undefined : `day-${day}`}
                  style={styles.cell}
                  onPress={() => {
                    go(day)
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
                  <View style={[styles.day, edge && { backgroundColor: solid(accent) }]}>
                    <Txt
                      allowFontScaling={false}
                      style={[
                        outside && styles.outside,
                        day === today && { color: readable(accent), fontWeight: '700' },
                        edge && { color: textOn(accent) },
                      ]}
                    >
                      {dayDate(day).getDate()}
                    </Txt>
                  </View>
                </Press>
              )
            })}
          </View>
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { minHeight: touch, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingHorizontal: space.m },
  arrow: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center', paddingVertical: space.xs },
  cell: { flex: 1, height: touch, alignItems: 'center', justifyContent: 'center' },
  day: { width: 36, height: 36, borderRadius: radius.round, alignItems: 'center', justifyContent: 'center' },
  /** Joins the days of a range. */
  band: { position: 'absolute', left: 0, right: 0, height: 36 },
  begun: { left: '50%' },
  ended: { right: '50%' },
  outside: { color: palette.faint },
})
