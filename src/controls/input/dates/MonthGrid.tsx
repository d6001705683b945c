import { useState } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { monthNames } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import type { Dict } from '@/core/types'
import { barInk, Icon, Press, readable, sidewaysIsOurs, space, Txt, touch, useTurning } from '@/core/ui'
import { addMonths, dayDate, withinBounds } from './days'
import { type DayMark, MonthDays } from './MonthDays'
import { useShownDay } from './useShownDay'
import { YearMonth } from './YearMonth'

interface Props {
  /** The chosen day, or the first and the last of several. */
  from?: string
  to?: string
  /** Opens on this day's month. */
  opensAt?: string
  marks?: Dict<DayMark>
  /** It lies on the company's colours. */
  onBand?: boolean
  /** It is a part of a page: the focus stays where it is. */
  inPage?: boolean
  /** Another month shows. */
  onMonth?: (day: string) => void
  onPress: (day: string) => void
}

/** One month, to choose a day or a range of days from. Its title leads to other years. */
export const MonthGrid = ({ from = '', to, opensAt, marks, onBand, inPage, onMonth, onPress }: Props) => {
  const language = useLanguage()
  const [cursor, setCursor] = useShownDay(from, opensAt)
  const [choosesYear, setChoosesYear] = useState<boolean>()
  const go = (day: string) => {
    const next = withinBounds(day)
    setCursor(next)
    if (next.slice(0, 7) !== cursor.slice(0, 7)) onMonth?.(next)
  }
  const turning = useTurning((by) => go(addMonths(cursor, by)))
  const year = cursor.slice(0, 4)
  const monthName = translate(monthNames[dayDate(cursor).getMonth()])
  const arrow = (icon: string, label: string, count: number) => (
    <Press label={translate(label)} style={styles.arrow} onPress={() => go(addMonths(cursor, count))}>
      <Icon name={icon} size={15} color={onBand ? barInk() : readable(Colors.DEFAULT_COLOR)} />
    </Press>
  )
  if (choosesYear) {
    return (
      <YearMonth
        day={cursor}
        onChoose={(day) => {
          go(day)
          setChoosesYear(false)
        }}
      />
    )
  }
  const ink = onBand ? barInk() : undefined
  return (
    <View {...turning} style={sidewaysIsOurs}>
      <View style={styles.head}>
        {arrow('chevron-left', 'prev', -1)}
        <Press style={styles.title} onPress={() => setChoosesYear(true)}>
          <Txt kind="heading" aria-live="polite" style={ink && { color: ink }}>
            {language === 'en' ? `${monthName} ${year}` : `${year} оны ${monthName}`}
          </Txt>
          <Icon name="chevron-down" size={11} color={ink} />
        </Press>
        {arrow('chevron-right', 'next', 1)}
      </View>
      <MonthDays
        cursor={cursor}
        onMove={go}
        from={from}
        to={to}
        marks={marks}
        onBand={onBand}
        // Back from the years, the keys go on working.
        autoFocus={Platform.OS === 'web' && (!inPage || choosesYear === false)}
        onPress={onPress}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { minHeight: touch, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingHorizontal: space.m },
  arrow: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
})
