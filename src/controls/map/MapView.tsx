import { LinearGradient } from 'expo-linear-gradient'
import { Platform, StyleSheet, View } from 'react-native'
import { Colors, Fonts, settings } from '@/core/config'
import { translate } from '@/core/language'
import { lazyPart, readable } from '@/core/ui'
import type { MapViewProps } from './shapes'
import { loadTile } from './tile'

const MapPage = lazyPart(() => import('./MapPage'))
const OwnMap = lazyPart(() => import('@/platform/ownMap'))

const usesOwn = Platform.OS !== 'web' && !!settings.mapsKey
const hasTypes = settings.tileUrl.includes('{type}')

/** Whether the map can be seen in other ways than the usual one. */
export const mapHasTypes = usesOwn || hasTypes

/** An iPhone's own map has none. */
export const mapHasTerrain = !(usesOwn && Platform.OS === 'ios')

const nothing = async () => {}

/** A map that fills the room that it is given: the phone's own where there is a key for it, else one of pictures. */
export const MapView = (props: MapViewProps) => {
  const { markers, zones = [], region, holdsMarkers = false, type = 'standard', traffic = false, fade = 0 } = props
  const accent = readable(Colors.DEFAULT_COLOR)
  const shared = { markers, zones, region, holdsMarkers, topic: props.topic, accent }
  const kinds = [type, ...(traffic && hasTypes ? ['traffic'] : [])]
  return (
    <View style={styles.map}>
      {usesOwn ? (
        <>
          <OwnMap
            {...shared}
            inPage={!!props.inPage}
            type={type}
            traffic={traffic}
            onMarker={props.onMarker ?? nothing}
            onBubble={props.onBubble ?? nothing}
            onPlace={props.onPlace ?? nothing}
            onSight={props.onSight ?? nothing}
          />
          {fade ? (
            <LinearGradient colors={['#fff', 'rgba(242,242,242,0.3)']} style={[styles.fade, { height: fade }]} />
          ) : null}
        </>
      ) : (
        <MapPage
          {...shared}
          fade={fade}
          inPage={!!props.inPage}
          tiles={kinds.map((kind) => settings.tileUrl.replace('{type}', kind))}
          credit={settings.tileCredit}
          font={Fonts.nunitoMedium}
          words={{ zoomIn: translate('zoomIn'), zoomOut: translate('zoomOut') }}
          onMarker={async (index) => props.onMarker?.(index)}
          onBubble={async (index) => props.onBubble?.(index)}
          onPlace={async (latitude, longitude) => props.onPlace?.(latitude, longitude)}
          onSight={async (sight) => props.onSight?.(sight)}
          loadTile={Platform.OS === 'web' ? undefined : loadTile}
          // Else Android's page keeps every touch from the one around it.
          dom={{ scrollEnabled: false, nestedScrollEnabled: !props.inPage, style: StyleSheet.absoluteFill }}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  map: { flex: 1, overflow: 'hidden', backgroundColor: '#F3F5F8' },
  fade: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
})
