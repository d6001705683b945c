import { memo } from 'react'
import { View } from 'react-native'
import { formatDate } from '@/core/dates'
import {
  type ControlProps,
  commitField,
  FieldLabel,
  fieldLabel,
  fieldTestID,
  readField,
  useFieldState,
  usePlace,
  useWatched,
} from '../../field'
import { MonthGrid } from './MonthGrid'

/** A day that is chosen from the month itself, which stands open in the form. */
export const RenderCalendar = memo(({ item }: ControlProps) => {
  const place = usePlace()
  const state = useFieldState(item)
  const day = useWatched((place) => formatDate(readField(place, item)))
  return (
    <View testID={fieldTestID(place, item)} role="group" aria-label={fieldLabel(item)}>
      <FieldLabel field={item} state={state} style={item.labelStyle} />
      <View style={state.locked && { opacity: 0.6 }}>
        <MonthGrid inPage from={day} onPress={(next) => state.editable && void commitField(place, item, next)} />
      </View>
    </View>
  )
})
