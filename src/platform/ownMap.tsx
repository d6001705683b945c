import { useEffect, useMemo, useRef, useState } from 'react'
import { Platform, StyleSheet, Text, View } from 'react-native'
import MapView, { Callout, Circle, Marker } from 'react-native-maps'
import { placesInSight } from './mapSight'

interface Place {
  latitude: number
  longitude: number
}
export interface OwnMapProps {
  markers: (Place & {
    icon?: string
    text?: string
    name: string
    bubble?: string
    kind?: 'zone' | 'user' | 'attendance'
  })[]
  zones: (Place & { radius: number })[]
  region: Place & { latitudeDelta: number; longitudeDelta: number }
  holdsMarkers: boolean
  topic?: string
  /** A single finger moves the page that it is a part of. */
  inPage: boolean
  type: 'standard' | 'satellite' | 'terrain'
  traffic: boolean
  accent: string
  onMarker: (index: number) => void
  onBubble: (index: number) => void
  onPlace: (latitude: number, longitude: number) => void
  onSight: (sight: OwnMapProps['region']) => void
}

const within =
  ({ latitude, longitude, latitudeDelta, longitudeDelta }: OwnMapProps['region']) =>
  (place: Place) =>
    Math.abs(place.latitude - latitude) <= latitudeDelta / 2 &&
    Math.abs(place.longitude - longitude) <= longitudeDelta / 2

/** Signs of shops and the like would stand between the markers. */
const quietStyle = [
  ['landscape.man_made', 'labels.icon', 'off'],
  ['poi.medical', 'labels.icon', 'off'],
  ['poi.place_of_worship', 'labels.icon', 'off'],
  ['poi.attraction', 'labels.icon', 'off'],
  ['poi.business', 'labels.icon', 'off'],
  ['poi.business', 'labels.text', 'on'],
  ['poi.government', 'labels.icon', 'off'],
].map(([featureType, elementType, visibility]) => ({ featureType, elementType, stylers: [{ visibility }] }))

const colours = { zone: '#1B7F4D', user: '#377CD6', attendance: undefined }

/** The map that belongs to the phone. On Android it needs a key: without one it must not be drawn. */
const OwnMap = (props: OwnMapProps) => {
  const { markers, zones, region, holdsMarkers, topic, type, traffic, accent, onMarker, onBubble, onPlace } = props
  const map = useRef<MapView>(null)
  const [sight, setSight] = useState(region)
  const [held, setHeld] = useState<number>()
  const drawn = useMemo(() => placesInSight(markers, sight, held), [markers, sight, held])
  const places = markers.filter(({ kind }) => !kind)
  const show = () => {
    if (holdsMarkers && places.length && !places.some(within(region))) {
      map.current?.fitToCoordinates(places, { edgePadding: { top: 60, right: 40, bottom: 40, left: 40 } })
    } else map.current?.animateToRegion(region, 300)
  }
  useEffect(show, [JSON.stringify(region), markers.length])
  useEffect(() => {
    // What was found is seen, wherever the user has moved the map.
    if (places.length && !places.some(within(sight))) show()
  }, [topic])
  return (
    <MapView
      ref={map}
      style={StyleSheet.absoluteFill}
      initialRegion={region}
      mapType={type}
      showsTraffic={traffic}
      rotateEnabled={false}
      scrollEnabled={!props.inPage}
      showsIndoors={false}
      loadingEnabled
      customMapStyle={quietStyle}
      // Android's map comes later than its view, and does nothing that it was told before.
      onMapReady={show}
      onRegionChangeComplete={(shown, { isGesture }) => {
        setSight(shown)
        // An iPhone's own map says of no move that it was its user's.
        if (isGesture || Platform.OS === 'ios') props.onSight(shown)
      }}
      onPress={({ nativeEvent }) => onPlace(nativeEvent.coordinate.latitude, nativeEvent.coordinate.longitude)}
    >
      {zones.map(({ radius, ...center }, index) => (
        <Circle
          key={index}
          center={center}
          radius={radius}
          strokeWidth={3}
          strokeColor="#fff"
          fillColor="rgba(0,0,0,0.2)"
        />
      ))}
      {drawn.map((index) => {
        const marker = markers[index]
        return (
          <Marker
            key={`${index} ${marker.latitude} ${marker.longitude}`}
            coordinate={marker}
            image={marker.icon ? { uri: marker.icon } : undefined}
            pinColor={(marker.kind && colours[marker.kind]) ?? accent}
            accessibilityLabel={marker.name}
            tracksViewChanges={false}
            onPress={() => {
              setHeld(index)
              onMarker(index)
            }}
          >
            {marker.bubble ? (
              <Callout onPress={() => onBubble(index)}>
                <View style={styles.bubble}>
                  <Text style={styles.text}>{marker.bubble}</Text>
                </View>
              </Callout>
            ) : null}
          </Marker>
        )
      })}
    </MapView>
  )
}
export default OwnMap

const styles = StyleSheet.create({
  bubble: { width: 150, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  text: { textAlign: 'center' },
})
