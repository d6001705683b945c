import { type ComponentType, memo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { setFieldValue } from '@/core/display'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { palette, radius, shadow, space } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { isOnBand } from '@/themes'
import {
  type ControlProps,
  commitField,
  type FieldPlace,
  fieldLabel,
  fieldTestID,
  readField,
  useFieldState,
  usePlace,
  useWatched,
  variantsOf,
} from '../../field'
import { ValueBox } from '../ValueBox'
import { type DateMode, DateTimePickerModal } from './DateTimePickerModal'
import { dayDate, noteChosen, openingDate, storedText } from './days'
import { WeeklyCalendar } from './WeeklyCalendar'

const choose = (place: FieldPlace, item: FieldMeta, date: Date | null) => {
  if (date) noteChosen(place, item, date)
  void commitField(place, item, date ? storedText(date, item.datatype) : '')
}

const lookOfField = (item: FieldMeta) => item.jsonConfig?.widget?.rendertype || item.rendertype

/** The week of a date field, to choose a day from at once. */
const CalendarWeekPicker = ({ item }: ControlProps) => {
  const place = usePlace()
  const state = useFieldState(item)
  const value = useWatched((place) => String(readField(place, item) ?? '').slice(0, 10))
  // Above a list a second press takes the day back: all rows show again.
  const press = (day: string) => choose(place, item, place.kind === 'criteria' && day === value ? null : dayDate(day))
  return (
    <View testID={fieldTestID(place, item)}>
      <WeeklyCalendar
        item={item}
        label={fieldLabel(item)}
        day={value}
        // Days are chosen also where nothing is filled in; a calendar has days of its own.
        locked={place.kind === 'criteria' ? !state.editable : place.keeps?.(item) === false}
        bare={isOnBand(place.config(), item)}
        onPress={press}
      />
    </View>
  )
}

const DateField = ({ item, expressionControl }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const value = useWatched((place) => String(setFieldValue(readField(place, item), item, place.record()) ?? ''))
  const [opensAt, setOpensAt] = useState<Date>()
  const card = lookOfField(item) === 'cardDatePicker'

  const box = (
    <ValueBox
      item={item}
      state={state}
      expressionControl={expressionControl}
      boxStyle={card ? styles.plain : globValue.themeStyle?.datePicker?.containerStyle}
      value={value}
      placeholder={translate(item.placeholdername || item.defaultdata || 'choose')}
      icon={String(item.calendarIconShow) === '0' ? undefined : item.datatype === 'time' ? 'clock' : 'calendar'}
      open={!!opensAt}
      onPress={() => setOpensAt(openingDate(place, item))}
    />
  )
  return (
    <>
      {card ? <View style={[styles.card, { borderLeftColor: Colors.DEFAULT_COLOR }]}>{box}</View> : box}
      {opensAt ? (
        <DateTimePickerModal
          title={fieldLabel(item)}
          mode={card ? 'date' : (item.datatype as DateMode)}
          date={opensAt}
          filled={!isEmpty(readField(place, item))}
          onChoose={(date) => choose(place, item, date)}
          onClose={() => setOpensAt(undefined)}
        />
      ) : null}
    </>
  )
}

const variants = variantsOf<ComponentType<ControlProps>>('RenderDatePicker', {
  date: DateField,
  cardDatePicker: DateField,
  weekCalendarList: CalendarWeekPicker,
})

export const RenderDatePicker = memo((props: ControlProps) => {
  const Variant = variants.of(lookOfField(props.item)) ?? DateField
  return <Variant {...props} />
})

const styles = StyleSheet.create({
  card: {
    padding: space.m,
    borderLeftWidth: 4,
    borderRadius: radius.m,
    backgroundColor: palette.card,
    ...shadow.card,
  },
  plain: { borderWidth: 0, paddingHorizontal: 0 },
})
