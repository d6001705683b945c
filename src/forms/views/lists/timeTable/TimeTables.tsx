import { useMemo, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { Choice } from '@/controls/input'
import { addDays, addMonths, dayDate, longDay, weekStart } from '@/controls/input/dates/days'
import { type DayMark, MonthDays } from '@/controls/input/dates/MonthDays'
import { Colors } from '@/core/config'
import { formatDate, monthNames } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import type { Dict } from '@/core/types'
import {
  Icon,
  Press,
  palette,
  radius,
  sidewaysIsOurs,
  solid,
  space,
  Txt,
  textOn,
  touch,
  useRoom,
  useTurning,
} from '@/core/ui'
import { type ListProps, sessionOf, useAllRows } from '@/dataview'
import { EventCards } from './EventCards'
import { byDay, columnsOf, eventsOf, isPast, type TimedEvent } from './events'
import { HourGrid } from './HourGrid'

type Span = 'month' | 'week' | 'day'

interface Period {
  name: string
  /** The same place, so many periods on. */
  turn: (day: string, count: number) => string
  title: (day: string, isEnglish: boolean) => string
}

const two = (day: string) => day.slice(8, 10)
const monthName = (day: string) => translate(monthNames[dayDate(day).getMonth()])

const periods: Record<Span, Period> = {
  month: {
    name: 'period.month',
    turn: addMonths,
    title: (day, isEnglish) =>
      isEnglish ? `${monthName(day)} ${day.slice(0, 4)}` : `${day.slice(0, 4)} он ${monthName(day)}`,
  },
  week: {
    name: 'period.week',
    turn: (day, count) => addDays(day, 7 * count),
    title: (day) => {
      const monday = weekStart(day)
      return `${monthName(monday)} ${two(monday)} - ${two(addDays(monday, 6))}`
    },
  },
  day: {
    name: 'period.day',
    turn: addDays,
    title: (day, isEnglish) => (isEnglish ? longDay(day) : `${day.slice(0, 4)} / ${monthName(day)} / ${two(day)}`),
  },
}

const marksOf = (days: Dict<TimedEvent[]>): Dict<DayMark> =>
  Object.fromEntries(
    Object.entries(days).map(([day, events]) => [day, { colors: [events.at(-1)!.color], count: events.length }]),
  )

const leastWeek = 600

/** Only the days in sight are drawn, and today can lie behind the lessons of years. */
const mostEvents = 5_000

/** Rows that have a time, as a month, a week or a day. */
export const TimeTables = ({ mainConfig, config, rows, fitted, paging }: ListProps) => {
  const language = useLanguage()
  // Coming back, the user finds the same choice.
  const kept = useMemo(() => sessionOf(mainConfig)?.calendar ?? {}, [mainConfig])
  const { width } = useRoom()
  const [{ view, day: chosen }, setShown] = useState<{ view: Span; day?: string }>(() => ({
    // Seven days side by side leave no room for names on a phone.
    view: (kept.view as Span) ?? (width < leastWeek ? 'day' : 'week'),
    day: kept.day,
  }))
  // Left open overnight, it goes on with the new day, unless the user has turned to another.
  const day = chosen ?? formatDate(new Date())
  const show = (next: { view?: Span; day?: string }) => {
    Object.assign(kept, next)
    setShown((now) => ({ ...now, ...next }))
  }
  const [selected, select] = useState<{ title: string; events: TimedEvent[] }>()

  const columns = useMemo(() => columnsOf(config), [config])
  // The pages of a list come one after the other, up to hundreds. Rows of a form change in place.
  const known = useMemo(() => (paging ? new WeakMap<Dict, TimedEvent[]>() : undefined), [columns, !paging])
  const events = useMemo(() => eventsOf(rows, columns, known), [rows, columns, known])
  useAllRows(paging, rows.length, isPast(day, rows, events) ? undefined : mostEvents)
  const days = useMemo(() => byDay(events), [events])
  const marks = useMemo(() => marksOf(days), [days])
  const monday = weekStart(day)
  const shownDays = useMemo(
    () => (view === 'day' ? [day] : Array.from({ length: 7 }, (_, weekday) => addDays(monday, weekday))),
    [view, view === 'day' ? day : monday],
  )
  const { turn, title } = periods[view]
  const open = (opened: TimedEvent[], on: string) => select({ title: longDay(on), events: opened })

  const go = (count: 1 | -1) => show({ day: turn(day, count) })
  const turning = useTurning(go)
  const arrow = (icon: string, label: string, count: 1 | -1) => (
    <Press label={translate(label)} style={styles.arrow} onPress={() => go(count)}>
      <Icon name={icon} size={15} />
    </Press>
  )
  const accent = Colors.DEFAULT_COLOR
  const month = (
    <MonthDays
      counts
      cursor={day}
      onMove={(next) => show({ day: next })}
      marks={marks}
      onPress={(pressed) => days[pressed] && open(days[pressed], pressed)}
    />
  )
  return (
    <View {...turning} style={[sidewaysIsOurs, !fitted && styles.page]}>
      <View style={styles.head}>
        <View style={styles.period}>
          {arrow('chevron-left', 'prev', -1)}
          <Txt kind="heading" aria-live="polite" style={styles.title}>
            {title(day, language === 'en')}
          </Txt>
          {arrow('chevron-right', 'next', 1)}
        </View>
        <View role="tablist" style={styles.views}>
          {(Object.keys(periods) as Span[]).map((each) => (
            <Choice
              key={each}
              role="tab"
              on={each === view}
              style={[styles.view, each === view && { backgroundColor: solid(accent) }]}
              onPress={() => show({ view: each })}
            >
              <Txt allowFontScaling={false} style={each === view && { color: textOn(accent) }}>
                {translate(periods[each].name)}
              </Txt>
            </Choice>
          ))}
        </View>
      </View>
      {view !== 'month' ? (
        <HourGrid key={view} days={shownDays} events={events} fitted={fitted} onPress={open} />
      ) : fitted ? (
        month
      ) : (
        <ScrollView>{month}</ScrollView>
      )}
      {selected ? <EventCards {...selected} columns={columns} onClose={() => select(undefined)} /> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: palette.card },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.xs,
    padding: space.s,
  },
  period: { flexGrow: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { textAlign: 'center' },
  arrow: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  views: {
    flexGrow: 1,
    flexDirection: 'row',
    borderRadius: radius.m,
    backgroundColor: palette.fill,
    overflow: 'hidden',
  },
  view: { flexGrow: 1, minHeight: touch, alignItems: 'center', justifyContent: 'center', paddingHorizontal: space.m },
})
