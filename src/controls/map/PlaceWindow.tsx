import { useEffect, useRef, useState } from 'react'
import { StyleSheet } from 'react-native'
import { CustomAlert } from '@/core/dialogs'
import { translate } from '@/core/language'
import { Button, WorkSheet } from '@/core/ui'
import { findPosition, whyNoPosition } from '@/platform/position'
import { MapView } from './MapView'
import { regionAt } from './markers'
import type { Place } from './shapes'

interface Props {
  label: string
  /** Where the field stands now. */
  stored?: Place
  /** Without this, the place is only looked at. */
  onChoose?: (place: Place) => void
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
const Chooser = ({ label, stored, onChoose, onClose }: Props) => {
  const [chosen, setChosen] = useState(stored)
  const [region, setRegion] = useState(() => (stored ? regionAt(stored) : around()))
  const [asking, setAsking] = useState(false)
  const isLeft = useRef(false)
  useEffect(() => () => void (isLeft.current = true), [])
  const findMe = async () => {
    setAsking(true)
    const found = await findPosition()
    if (isLeft.current) return
    setAsking(false)
    if (typeof found === 'string') return CustomAlert.show({ message: whyNoPosition[found], messageTitle: 'warning' })
    const place = { latitude: rounded(found.latitude), longitude: rounded(found.longitude) }
    setChosen(place)
    setRegion(regionAt(place))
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
            onPress={() => chosen && onChoose?.(chosen)}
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

const Shown = ({ label, stored, onClose }: Props) => (
  <WorkSheet
    title={label}
    onClose={onClose}
    buttons={<Button title={translate('close')} style={styles.button} onPress={onClose} />}
  >
    <MapView region={regionAt(stored)} markers={stored ? [{ ...stored, name: label }] : []} />
  </WorkSheet>
)

const PlaceWindow = (props: Props) => (props.onChoose ? <Chooser {...props} /> : <Shown {...props} />)
export default PlaceWindow

const styles = StyleSheet.create({ button: { flex: 1 } })
