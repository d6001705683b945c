import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Icon, palette, radius, solid, space, Txt, textOn, touch } from '@/core/ui'
import { asList, isOn } from '@/core/values'
import { type FieldPlace, fieldPath, usePlace, useWatched } from '../../field'
import { Choice } from '../choice/Choice'
import { FilterCalendarModal } from '../dates/FilterCalendarModal'

/** A list whose filter knows a range of days says so by two criteria. */
const offersRange = (place: FieldPlace, item: FieldMeta) =>
  !!place.chooseRange &&
  (isOn(place.config().isDataView)
    ? asList<FieldMeta>(place.config().Criteria).some((each) =>
        ['filterstartdate', 'filterenddate'].includes(fieldPath(each)),
      )
    : isOn(item.jsonConfig?.isFilterField))

/** Ends a strip of buttons: narrows the list to a range of days, and shows it. */
export const RangeTab = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  const [open, setOpen] = useState(false)
  const { start, end } = useWatched((place) => ({ ...place.chosenRange?.() }))
  if (!offersRange(place, item)) return null
  const color = start ? textOn(Colors.DEFAULT_COLOR) : Colors.DEFAULT_COLOR
  return (
    <>
      <Choice
        role="tab"
        on={!!start}
        label={start ? undefined : translate('chooseDates')}
        style={[styles.tab, !!start && { backgroundColor: solid(Colors.DEFAULT_COLOR) }]}
        onPress={() => setOpen(true)}
      >
        <Icon name="calendar" size={16} color={color} />
        {start ? (
          <View>
            <Txt kind="small" style={{ color }}>
              {start}
            </Txt>
            <Txt kind="small" style={{ color }}>
              {end}
            </Txt>
          </View>
        ) : null}
      </Choice>
      {open ? (
        <FilterCalendarModal
          chosen={start ? { start, end } : undefined}
          onClear={() => void place.chooseRange?.(item, '', '')}
          onChoose={(from, to) => void place.chooseRange?.(item, from, to)}
          onClose={() => setOpen(false)}
        />
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  tab: {
    minHeight: touch,
    minWidth: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.round,
    backgroundColor: palette.card,
  },
})
