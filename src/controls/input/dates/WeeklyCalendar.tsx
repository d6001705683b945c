import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { monthNames, weekdayNames } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import {
  Gradient,
  Icon,
  onTint,
  Press,
  palette,
  radius,
  Sheet,
  sidewaysIsOurs,
  space,
  Txt,
  touch,
  useTurning,
} from '@/core/ui'
import { Choice } from '../choice/Choice'
import { addDays, dayDate, longDay, weekStart } from './days'
import { MonthGrid } from './MonthGrid'
import { useShownDay } from './useShownDay'

const displayTitleByLocale = (locale: string, day: string) => {
  const month = locale === 'mn' ? `${day.slice(5, 7)}-р сар` : translate(monthNames[dayDate(day).getMonth()])
  return `${month} ${day.slice(0, 4)}`
}

interface Props {
  item?: FieldMeta
  /** What the day is chosen for, for who does not see it. */
  label?: string
  /** The chosen day. */
  day: string
  locked?: boolean
  /** It lies on the company's colours already. */
  bare?: boolean
  onPress: (day: string) => void
}

/** The days of one week side by side. The title leads to other months. */
export const WeeklyCalendar = ({ item = {}, label, day, locked, bare, onPress }: Props) => {
  const language = useLanguage()
  const [shown, setShown] = useShownDay(day)
  const [opensMonth, setOpensMonth] = useState(false)
  const monday = weekStart(shown)
  const week = weekdayNames.map((name, index) => ({ name, day: addDays(monday, index) }))
  const choose = (next: string) => {
    setShown(next)
    onPress(next)
  }
  const turn = (by: 1 | -1) => setShown(addDays(monday, 7 * by))
  const turning = useTurning(turn)
  const arrow = (icon: string, label: string, by: 1 | -1) => (
    <Press label={translate(label)} style={styles.arrow} onPress={() => turn(by)}>
      <Icon name={icon} size={15} color={palette.card} style={item.headerArrowIconStyle} />
    </Press>
  )
  const Band = bare ? View : Gradient
  return (
    <Band style={[styles.band, bare && styles.bare, item.containerStyle]}>
      <View style={[styles.head, item.headerStyle]}>
        {arrow('chevron-left', 'prev', -1)}
        <Press style={styles.title} onPress={() => setOpensMonth(true)}>
          <Txt kind="heading" style={[styles.light, item.titleStyle]}>
            {displayTitleByLocale(language, shown)}
          </Txt>
        </Press>
        {arrow('chevron-right', 'next', 1)}
      </View>
      <View
        role="tablist"
        aria-label={label}
        {...turning}
        style={[styles.week, sidewaysIsOurs, locked && styles.locked]}
      >
        {week.map((each) => {
          const on = each.day === day
          const color = on ? onTint(Colors.DEFAULT_COLOR) : palette.card
          return (
            <Choice
              key={each.day}
              role="tab"
              on={on}
              locked={locked}
              // As it is shown, for those who say what they press; then as it is said.
              label={`${translate(each.name)} ${dayDate(each.day).getDate()}, ${longDay(each.day)}`}
              style={[styles.day, on && styles.chosen]}
              onPress={() => choose(each.day)}
            >
              <Txt kind="small" allowFontScaling={false} style={[styles.light, item.dayLabelStyle, { color }]}>
                {`${translate(each.name)} `}
              </Txt>
              <Txt kind="heading" allowFontScaling={false} style={{ color }}>
                {dayDate(each.day).getDate()}
              </Txt>
            </Choice>
          )
        })}
      </View>
      {opensMonth ? (
        <Sheet title={displayTitleByLocale(language, shown)} onClose={() => setOpensMonth(false)}>
          <View style={styles.month}>
            <MonthGrid
              from={day}
              opensAt={shown}
              onPress={(next) => {
                setOpensMonth(false)
                choose(next)
              }}
            />
          </View>
        </Sheet>
      ) : null}
    </Band>
  )
}

const styles = StyleSheet.create({
  band: { alignSelf: 'stretch', justifyContent: 'center', padding: space.s, borderRadius: radius.m },
  bare: { padding: 0 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { minHeight: touch, justifyContent: 'center' },
  arrow: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  light: { color: palette.card },
  week: { flexDirection: 'row' },
  locked: { opacity: 0.6 },
  day: { flex: 1, minHeight: 56, alignItems: 'center', justifyContent: 'center', borderRadius: radius.m },
  chosen: { backgroundColor: 'rgba(255, 255, 255, 0.9)' },
  month: { paddingHorizontal: space.l },
})
