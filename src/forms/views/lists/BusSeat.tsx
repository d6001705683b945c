import { useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import { shownText } from '@/controls/display'
import { type FieldPlace, fieldPath, PlaceContext, readField, usePlace, useWatched } from '@/controls/field'
import { Choice } from '@/controls/input'
import { translate, useLanguage } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { palette, radius, space, Txt, touch } from '@/core/ui'
import { asList, isNo, isYes } from '@/core/values'
import { type ListProps, useAllRows } from '@/dataview'
import { changeHandler } from '../../handlers'

/** So many seats stand two and two beside the aisle, and more only where the row at the back has no room for the others. */
const besideAisle = 40
const roomAtBack = 6
const booked = '#2F306A'

/** The fields that say what a seat is called and whether it can be had, by their places. */
const seatFields = ({ config, mainConfig, dtlConfig }: ListProps) => {
  const inGroup = ({ paramrealpath }: FieldMeta) => {
    const [group, name, ...more] = String(paramrealpath).toLowerCase().split('.')
    return !!name && !more.length && group === fieldPath(dtlConfig!)
  }
  // What is not shown counts too.
  const fields = dtlConfig ? asList<FieldMeta>(mainConfig.attrLink).filter(inGroup) : config
  return ['1', '2'].map((position) => fields.find(({ themepositionno }) => String(themepositionno) === position))
}

interface SeatProps {
  index: number
  label?: FieldMeta
  availability?: FieldMeta
  press: (place: FieldPlace) => unknown
}

const Seat = ({ index, label, availability, press }: SeatProps) => {
  const place = usePlace()
  const { name, isFree, isTaken, isBooked } = useWatched((place) => ({
    name: label ? shownText(place, label) : '',
    isFree: !!availability && isYes(readField(place, availability)),
    isTaken: !!availability && isNo(readField(place, availability)),
    isBooked: isYes(place.record().is_booked),
  }))
  return (
    <Choice
      role="checkbox"
      on={isBooked}
      locked={isTaken}
      label={isTaken ? `${name}, ${translate('seat.taken')}` : name}
      testID={`seat-${index}`}
      style={[styles.seat, isBooked ? styles.booked : isFree ? styles.free : styles.taken]}
      onPress={() => press(place)}
    >
      <Txt allowFontScaling={false} style={isBooked && { color: palette.card }}>
        {name}
      </Txt>
    </Choice>
  )
}

const linesOf = (rows: Dict[], width: number) =>
  Array.from({ length: Math.ceil(rows.length / width) }, (_, line) => rows.slice(line * width, (line + 1) * width))

/** Rows as the seats of a bus. */
export const BusSeat = (props: ListProps) => {
  useLanguage()
  const { rows, host, dtlConfig, paging } = props
  useAllRows(paging, rows.length)
  const [label, availability] = seatFields(props)

  const places = useMemo(() => new Map(rows.map((row, index) => [row, host.placeOf(row, index)])), [rows, host])
  const press = (row: Dict) => (place: FieldPlace) => {
    if (!dtlConfig) return host.press(row, label)
    // Without a script for it a press means nothing.
    return label && changeHandler(place.expression(), label) ? place.commit(label, {}) : undefined
  }
  const backFrom = Math.max(besideAisle, 4 * Math.ceil((rows.length - roomAtBack) / 4))
  const seat = (row: Dict) => {
    const index = rows.indexOf(row)
    return (
      <PlaceContext.Provider key={index} value={places.get(row)!}>
        <Seat index={index} label={label} availability={availability} press={press(row)} />
      </PlaceContext.Provider>
    )
  }
  const legend = (look: object, text: string) => (
    <View style={styles.entry}>
      <View style={[styles.sign, look]} />
      <Txt kind="label">{translate(text)}</Txt>
    </View>
  )
  return (
    <View style={styles.page}>
      <View style={styles.legend}>
        {legend(styles.free, 'seat.free')}
        {legend(styles.taken, 'seat.taken')}
        {legend(styles.booked, 'seat.booked')}
      </View>
      <View style={styles.bus}>
        <View style={styles.line}>
          {['seat.driver', 'seat.door'].map((text) => (
            <View key={text} style={styles.front}>
              <Txt kind="label">{translate(text)}</Txt>
            </View>
          ))}
        </View>
        {linesOf(rows.slice(0, backFrom), 4).map((line, index) => (
          <View key={index} style={styles.line}>
            <View style={styles.pair}>{line.slice(0, 2).map(seat)}</View>
            <View style={styles.pair}>{line.slice(2).map(seat)}</View>
          </View>
        ))}
        {rows.length > backFrom ? <View style={styles.line}>{rows.slice(backFrom).map(seat)}</View> : null}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: space.l, paddingVertical: space.l },
  legend: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.l },
  entry: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  sign: { width: 20, height: 20, borderRadius: radius.s },
  bus: {
    width: 300,
    maxWidth: '90%',
    gap: space.s,
    padding: space.m,
    borderRadius: radius.l,
    backgroundColor: palette.fill,
  },
  line: { flexDirection: 'row', justifyContent: 'space-between' },
  front: {
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    marginBottom: space.s,
    borderRadius: radius.s,
    backgroundColor: palette.card,
  },
  pair: { flexDirection: 'row', gap: space.s, minWidth: 2 * touch + space.s },
  seat: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center', borderRadius: radius.m },
  free: { borderWidth: 1, borderColor: palette.edge, backgroundColor: palette.card },
  taken: { backgroundColor: '#CFD6DE' },
  booked: { backgroundColor: booked },
})
