import { useEffect, useMemo, useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Colors } from '@/core/config'
import { CustomAlert, WidgetModal } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import { setHeight } from '@/core/sizes'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { Icon, keptValue, Press, palette, radius, readable, shadow, touch } from '@/core/ui'
import { isOn } from '@/core/values'
import { currentPosition } from '@/platform/position'
import { attendanceNow } from '@/session'
import { CalloutCard, cardTexts } from './CalloutCard'
import { MapTypeChooser } from './MapTypeChooser'
import { MapView, mapHasTypes } from './MapView'
import { attendanceRecord, isAttendance, markedRecords, noteSpans, regionAt, sharingPlace, zonesOf } from './markers'
import type { MapType, Marker, Place, Region } from './shapes'

interface Props {
  records: unknown[]
  /** What a marker's card shows of its record. */
  fields: FieldMeta[]
  config: ScreenConfig
  /** Tells it from the screen's other maps. */
  path?: string
  /** Tells one search from the next. */
  topic?: string
  /** Text for the places that belong to no record. */
  placeName?: unknown
  onOpen?: (record: Dict) => unknown
  gradient?: boolean
  /** It is a part of a page that moves. */
  inPage?: boolean
  style?: StyleProp<ViewStyle>
}

/** Where the user is, and where attendance is registered. The markers do not wait for it. */
const useSurroundings = (wanted: boolean) => {
  const [user, setUser] = useState<Place>()
  const [attendance, setAttendance] = useState<Dict>()
  useEffect(() => {
    if (!wanted) return
    let gone = false
    currentPosition()
      .then(async (position) => {
        if (!position || gone) return
        setUser({ latitude: position.latitude, longitude: position.longitude })
        const stored = await attendanceNow()
        if (!gone) setAttendance(stored)
      })
      .catch(({ message }) => gone || CustomAlert.show({ message, messageTitle: 'warning' }))
    return () => {
      gone = true
    }
  }, [wanted])
  return { user, attendance }
}

/** Records on a map. A press on one tells what it is, and leads to it. */
export const RecordMap = (props: Props) => {
  const { records, fields, config, path, topic, placeName, onOpen, gradient, inPage, style } = props
  useLanguage()
  const sight = keptValue<Region | undefined>(config, `map ${path ?? ''}`, undefined)
  /** Who comes back from a record finds the map as it was left. */
  const [left] = useState(sight.now)
  const [type, setType] = useState<MapType>('standard')
  const [traffic, setTraffic] = useState(false)
  const [choosesType, setChoosesType] = useState(false)
  const [shown, setShown] = useState<Dict>()
  const follows = !!config.jsonConfig?.followMarker && records.length > 0
  const { user, attendance } = useSurroundings(!follows)
  const zones = useMemo(() => zonesOf(attendance), [attendance])
  const marked = useMemo(
    () =>
      markedRecords(
        [...records, ...attendanceRecord(attendance)],
        (record) => cardTexts(record, fields).title || String(placeName || translate('markedPlace')),
      ),
    [records, fields, attendance, placeName],
  )
  noteSpans(config)
  const region = useMemo(
    () => (!follows && left) || regionAt(follows ? marked[0]?.marker : user),
    [follows, follows && marked[0]?.marker.latitude, follows && marked[0]?.marker.longitude, user],
  )
  const markers = useMemo((): Marker[] => {
    const name = placeName ? String(placeName) : ''
    const here = name || translate('yourLocation')
    const area = name || String(attendance?.title ?? '')
    return [
      ...zones.map((zone) => ({ ...zone, kind: 'zone' as const, name: area, bubble: name || undefined })),
      ...marked.map(({ marker }) => marker),
      ...(user ? [{ ...user, kind: 'user' as const, name: here, bubble: here }] : []),
    ]
  }, [zones, attendance, marked, user, placeName])
  const recordAt = (index: number) => marked[index - zones.length]?.record
  const press = (index: number) => {
    const here = sharingPlace(marked, marked[index - zones.length])
    if (here.length < 2) return setShown(recordAt(index))
    const choices = here.map(({ record, marker }) => {
      const { title, lines } = cardTexts(record, fields)
      return { name: [title || marker.name, lines[0]?.text].filter(Boolean).join(' · '), record }
    })
    WidgetModal.show(choices, 'workflow', { displayField: 'name', select: ({ record }) => setShown(record) })
  }
  const open = (record: Dict | undefined) => {
    setShown(undefined)
    if (record) onOpen?.(record)
  }
  return (
    <View style={[styles.map, style]}>
      <MapView
        inPage={inPage}
        markers={markers}
        zones={zones}
        region={region}
        holdsMarkers={!follows}
        topic={topic}
        type={type}
        traffic={traffic}
        fade={gradient ? setHeight(12) : 0}
        onMarker={press}
        onBubble={(index) => open(recordAt(index))}
        onSight={sight.set}
      />
      {mapHasTypes ? (
        <Press label={translate('mapType')} style={styles.button} onPress={() => setChoosesType(true)}>
          <Icon name="layer-group" size={18} color={readable(Colors.DEFAULT_COLOR)} />
        </Press>
      ) : null}
      {choosesType ? (
        <MapTypeChooser
          type={type}
          traffic={traffic}
          onType={setType}
          onTraffic={setTraffic}
          onClose={() => setChoosesType(false)}
        />
      ) : null}
      {shown ? (
        <CalloutCard
          record={shown}
          fields={fields}
          // Attendance is no row of a list.
          onOpen={onOpen && !(isAttendance(shown) && isOn(config.isDataView)) ? () => open(shown) : undefined}
          onClose={() => setShown(undefined)}
        />
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  map: { flex: 1, minHeight: 240 },
  button: {
    position: 'absolute',
    top: 20,
    right: 20,
    width: touch,
    height: touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.card,
    ...shadow.raised,
  },
})
