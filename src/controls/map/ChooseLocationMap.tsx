import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { CustomAlert } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import { Button, WorkSheet } from '@/core/ui'
import { isEmpty, placeIn } from '@/core/values'
import { currentPosition } from '@/platform/position'
import { fieldLabel } from '../field/FieldLabel'
import { commitField, usePlace } from '../field/place'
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

/** Looking for a place needs more of the town around it than looking at one. */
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
    } catch (error) {
      CustomAlert.show({ message: (error as Error).message, messageTitle: 'warning' })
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

/** The place of a form that is only looked at. */
const Shown = ({ label, stored, onClose }: { label: string; stored: Place; onClose: () => void }) => (
  <WorkSheet
    title={label}
    onClose={onClose}
    buttons={<Button title={translate('close')} style={styles.button} onPress={onClose} />}
  >
    <MapView region={regionAt(stored)} markers={[{ ...stored, name: label }]} />
  </WorkSheet>
)

/** A place, kept as latitude and longitude. */
export const ChooseLocationMap = ({ item, expressionControl }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const value = useFieldValue(item)
  const [open, setOpen] = useState(false)
  const stored = placeIn(value)
  const label = fieldLabel(item) || translate('chooseOnMap')
  const choose = ({ latitude, longitude }: Place) => {
    setOpen(false)
    // To confirm the place that is there is a choice, too. It stays as it is written.
    const isStored = latitude === stored?.latitude && longitude === stored.longitude
    void commitField(place, item, isStored ? value : `${latitude}|${longitude}`)
  }
  return (
    <>
      <ValueBox
        item={item}
        // Where nothing can be chosen, the map can still be looked at.
        state={{ ...state, editable: state.editable || !!stored }}
        value={isEmpty(value) ? undefined : String(value).replace('|', ', ')}
        placeholder={translate(item.placeholdername) || translate('chooseOnMap')}
        icon="map-marker-alt"
        expressionControl={expressionControl}
        open={open}
        onPress={() => setOpen(true)}
      />
      {open && state.editable ? (
        <Chooser label={label} start={stored} onChoose={choose} onClose={() => setOpen(false)} />
      ) : null}
      {open && !state.editable && stored ? (
        <Shown label={label} stored={stored} onClose={() => setOpen(false)} />
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  button: { flex: 1 },
})
