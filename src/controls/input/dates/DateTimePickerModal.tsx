import { useState } from 'react'
import { ScrollView, StyleSheet } from 'react-native'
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
  /** There is a value: its day is marked, and it can be cleared. */
  filled: boolean
  onChoose: (date: Date | null) => void
  onClose: () => void
}

/** Where a date, a time or both are chosen. A day alone is chosen by one press. */
export const DateTimePickerModal = ({ title, mode, date, filled, onChoose, onClose }: Props) => {
  useLanguage()
  const [chosen, setChosen] = useState(date)
  const [marked, setMarked] = useState(filled)
  const choose = (next: Date | null) => {
    onChoose(next)
    onClose()
  }
  const chooseDay = (day: string) => {
    const next = dayDate(day)
    next.setHours(chosen.getHours(), chosen.getMinutes(), chosen.getSeconds())
    if (mode === 'date') return choose(next)
    setChosen(next)
    setMarked(true)
  }
  const chooseTime = (hour: number, minute: number) => {
    const next = new Date(chosen)
    next.setHours(hour, minute, 0, 0)
    setChosen(next)
  }
  const day = formatDate(chosen)
  return (
    <Sheet title={title} onClose={onClose}>
      <ScrollView contentContainerStyle={styles.content}>
        {mode === 'time' ? null : <MonthGrid from={marked ? day : undefined} opensAt={day} onPress={chooseDay} />}
        {mode === 'date' ? null : (
          <TimeWheel date={chosen} step={mode === 'time' ? 1 : 10} autoFocus={mode === 'time'} onChange={chooseTime} />
        )}
        {mode === 'date' ? null : <Button title={translate('choose')} onPress={() => choose(chosen)} />}
        {filled ? <Button kind="quiet" title={translate('clear')} onPress={() => choose(null)} /> : null}
      </ScrollView>
    </Sheet>
  )
}

const styles = StyleSheet.create({ content: { paddingHorizontal: gutter, paddingBottom: space.s, gap: space.m } })
