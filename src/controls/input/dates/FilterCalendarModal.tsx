import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import { Button, gutter, palette, Sheet, space, Txt } from '@/core/ui'
import { MonthGrid } from './MonthGrid'

interface Range {
  start: string
  end?: string
}

/** The second press ends the range, unless it lies before the first: then it begins a new one. */
export const extendRange = (range: Range | undefined, day: string): Range =>
  range && !range.end && day >= range.start ? { start: range.start, end: day } : { start: day }

interface Props {
  onChoose: (start: string, end: string) => void
  onClose: () => void
  /** The days that count now, and the way to take them back. */
  chosen?: Range
  onClear?: () => void
}

/** Two presses choose the days from which and up to which a list shows its rows. */
export const FilterCalendarModal = ({ onChoose, onClose, chosen, onClear }: Props) => {
  useLanguage()
  const [range, setRange] = useState(chosen)
  const end = range?.end
  return (
    <Sheet title={translate('chooseDates')} onClose={onClose}>
      <ScrollView contentContainerStyle={styles.content}>
        <MonthGrid from={range?.start} to={end} onPress={(day) => setRange(extendRange(range, day))} />
        <Txt kind="label" role="status" aria-live="polite" style={styles.notice}>
          {range ? (end ? `${range.start} – ${end}` : translate('chooseEndDate')) : ' '}
        </Txt>
        <View style={styles.buttons}>
          <Button
            kind="secondary"
            title={translate(chosen ? 'clear' : 'close')}
            style={styles.button}
            onPress={() => {
              if (chosen) onClear?.()
              onClose()
            }}
          />
          <Button
            title={translate('choose')}
            disabled={!end}
            style={styles.button}
            onPress={() => {
              onChoose(range!.start, end!)
              onClose()
            }}
          />
        </View>
      </ScrollView>
    </Sheet>
  )
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: gutter, paddingBottom: space.s, gap: space.s },
  notice: { textAlign: 'center', color: palette.soft },
  buttons: { flexDirection: 'row', gap: space.m },
  button: { flex: 1 },
})
