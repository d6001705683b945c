import { type ImageSourcePropType, StyleSheet, View } from 'react-native'
import { translate } from '@/core/language'
import { gutter, pictures, radius, Sheet, space, Txt } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { Choice } from '../input/choice/Choice'
import { mapHasTerrain } from './MapView'
import type { MapType } from './shapes'

interface Props {
  type: MapType
  traffic: boolean
  onType: (type: MapType) => void
  onTraffic: (traffic: boolean) => void
  onClose: () => void
}

const all: [MapType, string, ImageSourcePropType][] = [
  ['standard', 'mapStandard', pictures['map_standard.jpg']],
  ['satellite', 'mapSatellite', pictures['map_satellite.jpg']],
  ['terrain', 'mapTerrain', pictures['map_terrain.jpg']],
]
const types = all.filter(([type]) => type !== 'terrain' || mapHasTerrain)

interface TileProps {
  role: 'radio' | 'checkbox'
  on: boolean
  name: string
  picture: ImageSourcePropType
  onPress: () => void
}

const Tile = ({ role, on, name, picture, onPress }: TileProps) => (
  <Choice role={role} on={on} label={translate(name)} style={styles.tile} onPress={onPress}>
    <Pic alt="" source={picture} style={[styles.picture, on && styles.chosen]} />
    <Txt kind="label" style={styles.name}>
      {translate(name)}
    </Txt>
  </Choice>
)

/** How the map looks. It changes behind the open sheet. */
export const MapTypeChooser = ({ type, traffic, onType, onTraffic, onClose }: Props) => (
  <Sheet title={translate('mapType')} onClose={onClose}>
    <View style={styles.tiles} role="radiogroup">
      {types.map(([each, name, picture]) => (
        <Tile key={each} role="radio" on={each === type} name={name} picture={picture} onPress={() => onType(each)} />
      ))}
    </View>
    <Txt kind="heading" style={styles.title}>
      {translate('mapDetails')}
    </Txt>
    <View style={styles.tiles}>
      <Tile
        role="checkbox"
        on={traffic}
        name="mapTraffic"
        picture={pictures['map_traffic.jpg']}
        onPress={() => onTraffic(!traffic)}
      />
    </View>
  </Sheet>
)

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', gap: space.m, paddingHorizontal: gutter, paddingVertical: space.s },
  title: { paddingHorizontal: gutter, paddingTop: space.s },
  tile: { alignItems: 'center', gap: space.xs, width: 96 },
  picture: { width: 70, height: 70, borderRadius: radius.m },
  chosen: { borderWidth: 3, borderColor: '#1a73e8' },
  name: { textAlign: 'center' },
})
