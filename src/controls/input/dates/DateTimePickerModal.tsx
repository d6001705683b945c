import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { formatDate } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import { Button, gutter, Sheet, space } from '@/core/ui'
import { dayDate } from './days'
import { MonthGrid } from './MonthGrid'
import { TimeWheel } from './TimeWheel'

export type DateMode = 'date' | 'time' | 'datetime'

interface Props {
  title: string
  mode: DateMode
  /** What it opens at. */
  date: Date
  /** There is a value, which can be cleared. */
  filled: boolean
  onChoose: (date: Date | null) => void
  onClose: () => void
}

/** Where a date, a time or both are chosen. A day alone is chosen by one press. */
export const DateTimePickerModal = ({ title, mode, date, filled, onChoose, onClose }: Props) => {
  useLanguage()
  const [chosen, setChosen] = useState(date)
  const choose = (next: Date | null) => {
    onChoose(next)
    onClose()
  }
  const chooseDay = (day: string) => {
    const next = dayDate(day)
    next.setHours(chosen.getHours(), chosen.getMinutes(), chosen.getSeconds())
    if (mode === 'date') return choose(next)
    setChosen(next)
  }
  const chooseTime = (hour?: number, minute?: number) =>
    setChosen((before) => {
      const next = new Date(before)
      next.setHours(hour ?? next.getHours(), minute ?? next.getMinutes(), 0, 0)
      return next
    })
  const day = formatDate(chosen)
  // With a time the button takes the day as well: it has to be seen, also where none is stored yet.
  const marked = filled || mode === 'datetime'
  return (
    <Sheet title={title} onClose={onClose}>
      <ScrollView contentContainerStyle={styles.content}>
        {mode === 'time' ? null : <MonthGrid from={marked ? day : undefined} opensAt={day} onPress={chooseDay} />}
        {mode === 'date' ? null : (
          <TimeWheel date={chosen} step={mode === 'time' ? 1 : 10} autoFocus={mode === 'time'} onChange={chooseTime} />
        )}
      </ScrollView>
      {/* Always in sight: who has to scroll there turns the time on the way. */}
      <View style={styles.buttons}>
        {filled ? (
          <Button kind="quiet" title={translate('clear')} style={styles.button} onPress={() => choose(null)} />
        ) : null}
        {mode === 'date' ? null : (
          <Button title={translate('choose')} style={styles.button} onPress={() => choose(chosen)} />
        )}
      </View>
    </Sheet>
  )
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: gutter, gap: space.m },
  buttons: { flexDirection: 'row', gap: space.m, paddingHorizontal: gutter, paddingVertical: space.s },
  button: { flex: 1 },
})
