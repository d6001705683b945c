import { useEffect, useRef, useState } from 'react'
import {
  type HostInstance,
  Platform,
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  View,
  type ViewProps,
} from 'react-native'
import { Colors } from '@/core/config'
import { monthNames } from '@/core/dates'
import { translate } from '@/core/language'
import { Press, palette, radius, solid, space, Txt, textOn, touch } from '@/core/ui'
import { firstDay, lastDay } from './days'

const first = Number(firstDay.slice(0, 4))
const years = Array.from({ length: Number(lastDay.slice(0, 4)) - first + 1 }, (_, index) => first + index)
const perRow = 4
const rowHeight = touch + space.s

const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -perRow, ArrowDown: perRow }

interface Props {
  day: string
  onChoose: (day: string) => void
}

/** For days that are far away: first the year, then the month. */
export const YearMonth = ({ day, onChoose }: Props) => {
  const [year, setYear] = useState<number>()
  const now = year === undefined ? Number(day.slice(0, 4)) : Number(day.slice(5, 7)) - 1
  const choices = year === undefined ? years : monthNames.map((_, month) => month)
  // The cell on which the arrow keys stand.
  const [cursor, setCursor] = useState(now)
  const focused = useRef<HostInstance>(null)
  useEffect(() => {
    if (Platform.OS === 'web') focused.current?.focus()
  }, [cursor, year])
  const onKeyDown: ViewProps['onKeyDown'] = (event) => {
    const next = cursor + steps[event.nativeEvent.key]
    if (Number.isNaN(next)) return
    event.preventDefault()
    if (choices.includes(next)) setCursor(next)
  }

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
          ref={value === cursor ? focused : undefined}
          tabIndex={value === cursor ? 0 : -1}
          aria-selected={on}
          style={[styles.choice, on && { backgroundColor: solid(Colors.DEFAULT_COLOR) }]}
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
    <View {...(Platform.OS === 'web' && { onKeyDown })}>
      <ScrollView ref={list} style={styles.list} contentContainerStyle={styles.cells} nestedScrollEnabled>
        {choices.map((each) =>
          year === undefined
            ? cell(each, String(each), () => {
                setYear(each)
                setCursor(Number(day.slice(5, 7)) - 1)
              })
            : cell(each, translate(monthNames[each]), () =>
                onChoose(`${year}-${String(each + 1).padStart(2, '0')}-01`),
              ),
        )}
      </ScrollView>
    </View>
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
    backgroundColor: palette.fill,
  },
})
