import { useEffect, useId, useMemo, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { PlaceContext, switchItemsDv } from '@/controls/field'
import { Choice } from '@/controls/input'
import { longDay } from '@/controls/input/dates/days'
import type { DayMark } from '@/controls/input/dates/MonthDays'
import { MonthGrid } from '@/controls/input/dates/MonthGrid'
import { WeeklyCalendar } from '@/controls/input/dates/WeeklyCalendar'
import { Colors } from '@/core/config'
import { dateRange, formatDate, getDateMonth } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import {
  barInk,
  Gradient,
  gutter,
  PressAround,
  pageWidth,
  palette,
  radius,
  Spinner,
  space,
  Txt,
  touch,
  useRoom,
} from '@/core/ui'
import { asList, colourIn, equals, isOn, lower } from '@/core/values'
import { type ListProps, onRefreshDataViewData, sessionOf, useAllRows } from '@/dataview'
import { FlatListC } from '@/dataview/list/FlatListC'
import { DATA_SIZE } from '@/session'
import { getPositionItem } from '@/themes'
import { FieldBlocks } from '../FieldBlocks'
import { useGrowing } from '../useGrowing'

const monthOf = (day: string) => day.slice(0, 7)

interface Paths {
  start: string
  end: string
  color: string
}

/** The columns that say from when to when a row lasts, and in which colour it is marked. */
const pathsOf = (config: ScreenConfig, columns: FieldMeta[]): Paths => {
  const { startparampath, endparampath } = config.fullConfig ?? {}
  const at = (position: string) => {
    const own = asList<FieldMeta>(config.showFields).findLast((field) => String(field.themepositionno) === position)
    return own?.paramrealpath
  }
  const slot = (position: string) => {
    const field = getPositionItem(position, config)
    return field?.fieldpath ?? field?.paramrealpath
  }
  const isStatusColor = ({ name, paramrealpath }: FieldMeta) =>
    [name, paramrealpath].some((each) => lower(each) === 'wfmstatuscolor')
  const fields = [...columns, ...asList<FieldMeta>(config.showFields)]
  return {
    start: lower(at('4') || startparampath || slot('10')),
    end: lower(at('5') || endparampath || slot('11')),
    color: lower(fields.findLast(isStatusColor)?.paramrealpath ?? 'c11'),
  }
}

const dayIn = (row: Dict, path: string) => formatDate(String(row[path] ?? '').slice(0, 10))

/** The day on which a row begins. Of one that has only an end, that is known. */
const firstDay = (row: Dict, { start, end }: Paths) => dayIn(row, start) || dayIn(row, end)

/** Each row marks the day on which it begins. */
const marksOf = (rows: Dict[], paths: Paths, byStatus: boolean): Dict<DayMark> => {
  const marks: Dict<DayMark> = {}
  for (const row of rows) {
    const day = firstDay(row, paths)
    if (!day) continue
    const named = byStatus ? [row[paths.color], row.wfmstatuscolor] : [row.rowcolor?.backgroundColor ?? row.rowcolor]
    const own = named.map(colourIn).find(Boolean) ?? Colors.DEFAULT_COLOR
    const { colors, count } = marks[day] ?? { colors: [], count: 0 }
    marks[day] = { colors: colors.includes(own) ? colors : [...colors, own], count: count + 1 }
  }
  return marks
}

/** What has no end yet is on its first day alone. Rows of which no column says when they are stand for this week. */
const rowsOn = (day: string, rows: Dict[], paths: Paths): Dict[] => {
  if (!paths.start && !paths.end) return dateRange(rows, day)
  return rows.filter((row) => {
    const first = firstDay(row, paths)
    return first === day || (first !== '' && first < day && day <= dayIn(row, paths.end))
  })
}

interface CalendarProps {
  day?: string
  opensAt?: string
  marks: Dict<DayMark>
  /** Coming back, the user finds the same week or month. */
  kept: { view?: string }
  onMonth: (day: string) => void
  onPress: (day: string) => void
}

const MonthCalendar = ({ day, kept: _, ...rest }: CalendarProps) => (
  <View style={styles.calendar}>
    <MonthGrid inPage from={day} {...rest} />
  </View>
)

/** On the company's colours: a week, or a month with the colours of the rows' states. */
const GradientMonthWeekCalendar = ({ day, opensAt, marks, kept, onMonth, onPress }: CalendarProps) => {
  const [mode, setMode] = useState(kept.view ?? 'week')
  const show = (next: string) => {
    kept.view = next
    setMode(next)
  }
  const color = barInk()
  // Below the screen's title it goes on from edge to edge; where the list is narrower than that, it is a card.
  const isCard = useRoom().width > pageWidth
  return (
    <Gradient style={isCard && styles.card}>
      <View role="tablist" style={styles.modes}>
        {(['week', 'month'] as const).map((each) => (
          <Choice
            key={each}
            role="tab"
            on={mode === each}
            style={[styles.mode, mode === each && { borderColor: color }]}
            onPress={() => show(each)}
          >
            <Txt kind={mode === each ? 'heading' : 'body'} style={{ color }}>
              {translate(each === 'month' ? 'period.month' : each)}
            </Txt>
          </Choice>
        ))}
      </View>
      <View style={styles.calendar}>
        {mode === 'week' ? (
          <WeeklyCalendar bare day={day ?? formatDate(new Date())} onPress={onPress} />
        ) : (
          <MonthGrid inPage onBand from={day} opensAt={opensAt} marks={marks} onMonth={onMonth} onPress={onPress} />
        )}
      </View>
    </Gradient>
  )
}

const plain = { lookuptype: '', columnwidth: undefined }
const readAsText = { ...plain, datatype: 'text', rendertype: 'labelValue' }

/** The only row of a day, with all that is known of it. */
const DayRecord = ({ mainConfig, config, host, row }: ListProps & { row: Dict }) => {
  const id = useId()
  const viewed = useMemo(() => ({ ...mainConfig, isDataView: '0' as const, actiontype: 'view' }), [mainConfig])
  const place = useMemo(() => ({ ...host.placeOf(row, 0), config: () => viewed }), [host, row, viewed])
  const fields = useMemo(
    // Each has the control that it has in a row, and texts say what they are.
    () =>
      config.map((field) => ({
        ...field,
        ...(switchItemsDv(field, mainConfig) === 'RenderText' ? readAsText : plain),
      })),
    [config, mainConfig],
  )
  const body = (
    <PlaceContext.Provider value={place}>
      <FieldBlocks fields={fields} template={{}} />
    </PlaceContext.Provider>
  )
  return host.opens?.(row) ? (
    <PressAround
      titleId={id}
      title={place.rowName?.()}
      testID="row-0"
      style={styles.record}
      onPress={() => host.press(row)}
    >
      {body}
    </PressAround>
  ) : (
    <View style={styles.record}>{body}</View>
  )
}

const nothing = () => {}

/** Only those of one day are drawn, and today can stand behind all others of a busy month. */
const mostEntries = 5_000

/** Rows on a calendar, and below it those of the chosen day. */
export const CalendarList = (props: ListProps) => {
  useLanguage()
  const { mainConfig, config, widget, rows, fitted, paging, empty } = props
  const kept = useMemo(() => sessionOf(mainConfig)?.calendar ?? {}, [mainConfig])
  const [day, setDay] = useState(kept.day)
  const today = formatDate(new Date())
  const byStatus = widget.calendarType === 'gradientMonthWeek'
  const paths = useMemo(() => pathsOf(mainConfig, config), [mainConfig, config])
  const marks = useMemo(() => marksOf(rows, paths, byStatus), [rows, paths, byStatus])

  const load = (next: string) => {
    kept.month = monthOf(next)
    const { start, end } = getDateMonth(next)
    void onRefreshDataViewData(mainConfig, undefined, { filterstartdate: equals(start), filterenddate: equals(end) })
  }
  const showMonth = (next: string) => {
    if (monthOf(next) !== (kept.month ?? monthOf(today))) load(next)
  }
  const choose = (next: string) => {
    kept.day = next
    setDay(next)
    showMonth(next)
  }
  // Who has looked at another month comes back to that of the chosen day, whose rows are listed.
  const [isAway] = useState(() => {
    const month = monthOf(day ?? today)
    const isOther = !!kept.month && kept.month !== month
    if (isOther) kept.month = month
    return isOther
  })
  useEffect(() => {
    // The first rows of a long list may all be of other months.
    if (isAway || (!kept.month && rows.length >= DATA_SIZE)) load(day ?? today)
  }, [])
  // Left open overnight, it goes on with the new day and its month, unless the user has chosen a day.
  const [begun, begin] = useState(today)
  useEffect(() => {
    if (day || begun === today) return
    begin(today)
    showMonth(today)
  }, [today])
  useAllRows(paging, rows.length, mostEntries)

  const chosen = day ?? today
  // Those of the chosen day stay while the user looks at other months.
  const isInMonth = !kept.month || kept.month === monthOf(chosen)
  const listed = useRef<Dict[]>([])
  const ofDay = useMemo(() => rowsOn(chosen, rows, paths), [rows, chosen, paths])
  if (isInMonth) listed.current = ofDay
  const { loading, hasMore, failed } = sessionOf(mainConfig)?.state ?? {}
  const isNextComing = hasMore && !failed && paging && !paging.endsEarly && rows.length < mostEntries
  const isComing = isInMonth && (loading === 'new' || isNextComing)
  const { current } = listed
  const isRecord = current.length === 1 && !isOn(widget.calendarListDataOnly)
  const drawn = useGrowing(fitted ? current.length : 0, 20)
  const groups = useMemo(
    () => [{ rows: isRecord ? [] : fitted ? current.slice(0, drawn) : current }],
    [current, isRecord, fitted, drawn],
  )
  const Calendar = byStatus ? GradientMonthWeekCalendar : MonthCalendar
  const above = (
    <>
      <Calendar
        key={begun}
        day={day}
        opensAt={day?.startsWith(kept.month ?? '') ? day : kept.month && `${kept.month}-01`}
        marks={marks}
        kept={kept}
        onMonth={showMonth}
        onPress={choose}
      />
      <Txt kind="heading" role="heading" style={styles.title}>
        {longDay(chosen)}
      </Txt>
      {isRecord ? (
        <DayRecord {...props} row={current[0]} />
      ) : current.length ? null : isComing ? (
        <Spinner style={styles.nothing} />
      ) : rows.length ? (
        <Txt style={styles.nothing}>{translate('noData')}</Txt>
      ) : (
        empty
      )}
    </>
  )
  // All rows are asked for already; coming back, the user finds the day's where they were.
  const place = useMemo(() => paging && { ...paging, next: nothing, isLoadingNext: false, endsEarly: false }, [paging])
  return <FlatListC {...props} paging={place} empty={undefined} above={above} groups={groups} />
}

const styles = StyleSheet.create({
  calendar: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingHorizontal: space.m, paddingBottom: space.s },
  card: { marginTop: space.m, marginHorizontal: gutter, borderRadius: radius.m },
  modes: { flexDirection: 'row', justifyContent: 'center', gap: space.xl },
  mode: {
    minWidth: touch,
    minHeight: touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 4,
    borderColor: 'transparent',
  },
  title: { paddingHorizontal: gutter, paddingVertical: space.s },
  record: { marginHorizontal: gutter, paddingBottom: space.s, borderRadius: radius.m, backgroundColor: palette.card },
  nothing: { paddingHorizontal: gutter, paddingVertical: space.m, color: palette.faint },
})
