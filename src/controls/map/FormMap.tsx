import { StyleSheet, View } from 'react-native'
import { setHeight } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { radius } from '@/core/ui'
import { asList } from '@/core/values'
import { fieldTestID, usePlace } from '../field/place'
import type { ControlProps } from '../field/registry'
import { useWatched } from '../field/useField'
import { coordinateField } from './coordinates'
import { RecordMap } from './lazyMap'

const none: FieldMeta[] = []

/** The places that a form's record holds: each member that has a coordinate. */
export const FormMap = ({ item }: ControlProps) => {
  const place = usePlace()
  const record = useWatched((place) => place.record())
  const config = place.config()
  const field = coordinateField(config)
  return (
    <View testID={fieldTestID(place, item)} style={[styles.box, { height: setHeight(45) }, item.containerStyle]}>
      <RecordMap
        records={asList(record)}
        fields={none}
        config={config}
        path={item.paramrealpath}
        placeName={record.locationname}
        gradient={!!item.mapGradient}
        inPage
        onOpen={field && (() => place.commit(field, {}))}
        style={item.style}
      />
    </View>
  )
}

const styles = StyleSheet.create({ box: { alignSelf: 'stretch', borderRadius: radius.m, overflow: 'hidden' } })
