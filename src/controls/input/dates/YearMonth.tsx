import { useEffect, useRef, useState } from 'react'
import { ScrollView, type ScrollViewInstance, StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { monthNames } from '@/core/dates'
import { translate } from '@/core/language'
import { Press, palette, radius, space, Txt, textOn, touch } from '@/core/ui'
import { firstDay, lastDay } from './days'

const first = Number(firstDay.slice(0, 4))
const years = Array.from({ length: Number(lastDay.slice(0, 4)) - first + 1 }, (_, index) => first + index)
const perRow = 4
const rowHeight = touch + space.s

interface Props {
  day: string
  onChoose: (day: string) => void
}

/** For days that are far away: first the year, then the month. */
export const YearMonth = ({ day, onChoose }: Props) => {
  const [year, setYear] = useState<number>()
  const now = year === undefined ? Number(day.slice(0, 4)) : Number(day.slice(5, 7)) - 1
  const list = useRef<ScrollViewInstance>(null)
  useEffect(() => {
    const row = year === undefined ? Math.floor((now - first) / perRow) - 2 : 0
    list.current?.scrollTo({ y: row * rowHeight, animated: false })
  }, [year])
  const cell = (value: number, name: string, onPress: () => void) => {
    const on = value === now
    return (
      <View key={value} style={styles.cell}>
        <Press
          aria-selected={on}
          style={[styles.choice, on && { backgroundColor: Colors.DEFAULT_COLOR }]}
          onPress={onPress}
        >
          <Txt allowFontScaling={false} style={on && { color: textOn(Colors.DEFAULT_COLOR) }}>
            {name}
          </Txt>
        </Press>
      </View>
    )
  }
  return (
    <ScrollView ref={list} style={styles.list} contentContainerStyle={styles.cells} nestedScrollEnabled>
      {year === undefined
        ? years.map((each) => cell(each, String(each), () => setYear(each)))
        : monthNames.map((name, month) =>
            cell(month, translate(name), () => onChoose(`${year}-${String(month + 1).padStart(2, '0')}-01`)),
          )}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  list: { height: 7 * rowHeight - space.xl },
  cells: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: `${100 / perRow}%`, height: rowHeight, padding: space.xs },
  choice: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: palette.ground,
  },
})
