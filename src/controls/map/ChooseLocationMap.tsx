import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { CustomAlert } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Button, space, WorkSheet } from '@/core/ui'
import { getCoordinate, isEmpty } from '@/core/values'
import { currentPosition } from '@/platform/position'
import { widgetDefualtViews } from '@/themes'
import { RenderText } from '../display'
import { FieldLabel, fieldLabel } from '../field/FieldLabel'
import { commitField, fieldTestID, readField, usePlace } from '../field/place'
import type { ControlProps } from '../field/registry'
import { useFieldState, useFieldValue } from '../field/useField'
import { ValueBox } from '../input/ValueBox'
import { MapView } from './MapView'
import { regionAt } from './markers'
import type { Place } from './shapes'

interface ChooserProps {
  label: string
  /** Where the field stands now. */
  start?: Place
  onChoose: (place: Place) => void
  onClose: () => void
}

/** Who looks for a place needs to see more of the town than who looks at one. */
const around = () => {
  const region = regionAt()
  return {
    ...region,
    latitudeDelta: Math.max(region.latitudeDelta, 0.03),
    longitudeDelta: Math.max(region.longitudeDelta, 0.03),
  }
}

const rounded = (degrees: number) => Math.round(degrees * 1e7) / 1e7

/** A map on which a press, or the device itself, says where. */
const Chooser = ({ label, start, onChoose, onClose }: ChooserProps) => {
  const [chosen, setChosen] = useState(start)
  const [region, setRegion] = useState(() => (start ? regionAt(start) : around()))
  const [asking, setAsking] = useState(false)
  const findMe = async () => {
    setAsking(true)
    try {
      const position = await currentPosition()
      if (!position) return
      const place = { latitude: rounded(position.latitude), longitude: rounded(position.longitude) }
      setChosen(place)
      setRegion(regionAt(place))
    } catch {
      CustomAlert.show({ message: 'turnOnLocation', messageTitle: 'warning' })
    } finally {
      setAsking(false)
    }
  }
  return (
    <WorkSheet
      title={label}
      onClose={onClose}
      buttons={
        <>
          <Button
            kind="secondary"
            icon="crosshairs"
            title={translate('whereIAm')}
            busy={asking}
            style={styles.button}
            onPress={findMe}
          />
          <Button
            title={translate('choose')}
            disabled={!chosen}
            style={styles.button}
            onPress={() => chosen && onChoose(chosen)}
          />
        </>
      }
    >
      <MapView
        region={region}
        markers={chosen ? [{ ...chosen, name: label }] : []}
        onPlace={(latitude, longitude) => setChosen({ latitude: rounded(latitude), longitude: rounded(longitude) })}
      />
    </WorkSheet>
  )
}

/** A place that is only looked at: numbers would say nothing. */
const ShownPlace = ({ item, stored }: { item: FieldMeta; stored: Place }) => {
  const [open, setOpen] = useState(false)
  const place = usePlace()
  const label = fieldLabel(item) || translate('markedPlace')
  if (!stored.latitude) {
    // Nothing to see: a line like those of the texts around it.
    const text = { ...item, datatype: 'text', rendertype: 'labelValue' }
    return <RenderText item={widgetDefualtViews(place.config().widget ?? {}, [text])[0]} />
  }
  return (
    <View testID={fieldTestID(place, item)} style={styles.shown}>
      <FieldLabel field={item} />
      <Button kind="secondary" icon="map-marker-alt" title={translate('showOnMap')} onPress={() => setOpen(true)} />
      {open ? (
        <WorkSheet
          title={label}
          onClose={() => setOpen(false)}
          buttons={<Button title={translate('close')} style={styles.button} onPress={() => setOpen(false)} />}
        >
          <MapView region={regionAt(stored)} markers={[{ ...stored, name: label }]} />
        </WorkSheet>
      ) : null}
    </View>
  )
}

/** A place, kept as latitude and longitude. */
export const ChooseLocationMap = ({ item, expressionControl }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const value = useFieldValue(item)
  const [open, setOpen] = useState(false)
  const stored = getCoordinate(value)
  const label = fieldLabel(item) || translate('chooseOnMap')
  const choose = ({ latitude, longitude }: Place) => {
    setOpen(false)
    const text = `${latitude}|${longitude}`
    if (text !== readField(place, item)) void commitField(place, item, text)
  }
  if (!state.editable) return <ShownPlace item={item} stored={stored} />
  return (
    <>
      <ValueBox
        item={item}
        state={state}
        value={isEmpty(value) ? undefined : String(value).replace('|', ', ')}
        placeholder={translate(item.placeholdername) || translate('chooseOnMap')}
        icon="map-marker-alt"
        expressionControl={expressionControl}
        open={open}
        onPress={() => setOpen(true)}
      />
      {open ? (
        <Chooser
          label={label}
          start={stored.latitude ? stored : undefined}
          onChoose={choose}
          onClose={() => setOpen(false)}
        />
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  shown: { gap: space.xs },
  button: { flex: 1 },
})
