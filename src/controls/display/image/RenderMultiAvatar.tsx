import { memo } from 'react'
import { type ImageStyle, type StyleProp, StyleSheet, View } from 'react-native'
import { FontSize, Fonts } from '@/core/config'
import { widthPixel } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { useFailed } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { fieldTestID, readField, usePlace } from '../../field/place'
import type { ControlProps } from '../../field/registry'
import { useWatched } from '../../field/useField'
import { words } from '../words'
import { pictureOf } from './picture'

const shown = 3

/** A few people as overlapping portraits, and how many more there are. */
const Avatars = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  const [failed, noteFailed] = useFailed(place.kind === 'listRow' ? place.record() : undefined)
  const parts = String(readField(place, item) ?? '')
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)
  if (!parts.length) return null
  return (
    <View style={[styles.strip, item.containerStyle]}>
      {parts.slice(0, shown).map((part, index) => {
        const { source, address } = pictureOf(part, place, item, failed)
        return (
          <Pic
            key={index}
            alt=""
            source={source}
            resizeMode="cover"
            onError={address ? () => noteFailed(address) : undefined}
            style={[styles.avatar, index > 0 && styles.over, item.style] as StyleProp<ImageStyle>}
          />
        )
      })}
      {parts.length > shown ? (
        <View style={[styles.avatar, styles.over, styles.more, item.moreCountStyle]}>
          {words(`+${parts.length - shown}`, styles.count)}
        </View>
      ) : null}
    </View>
  )
}

const Live = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  useWatched(() => readField(place, item))
  return (
    <View testID={fieldTestID(place, item)}>
      <Avatars item={item} />
    </View>
  )
}

export const RenderMultiAvatar = memo(({ item }: ControlProps) =>
  usePlace().kind === 'listRow' ? <Avatars item={item} /> : <Live item={item} />,
)

const size = widthPixel(30)
const styles = StyleSheet.create({
  strip: { flexDirection: 'row' },
  avatar: {
    width: size,
    height: size,
    borderRadius: size,
    borderWidth: 3,
    borderColor: '#fff',
    backgroundColor: '#fff',
  },
  over: { marginLeft: -widthPixel(8) },
  more: { alignItems: 'center', justifyContent: 'center' },
  count: { fontFamily: Fonts.nunitoMedium, fontSize: FontSize[11], color: '#585858' },
})
