import type { ReactElement, ReactNode } from 'react'
import { type ImageStyle, type StyleProp, type TextStyle, View } from 'react-native'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Press, touch } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import type { FieldPlace } from '../../field/place'
import { translated } from '../words'
import type { Picture } from './picture'

/** What a layout draws a picture field from. */
export interface ImageParts {
  field: FieldMeta
  place: FieldPlace
  picture: Picture
  /** The user may take another file. */
  editable: boolean
  /** Laid over the picture last: an expression's style for the field. */
  override?: TextStyle
  onFailed: () => void
  /** What a press on the picture does, if anything. */
  onPress?: () => void
}
export type ImageLayout = (parts: ImageParts) => ReactElement | null

export const drawPicture = ({ field, place, picture, override, onFailed, onPress }: ImageParts, style: TextStyle) => {
  // A button around it has the name already, and in a list each row would say it again.
  const name = onPress || place.kind === 'listRow' ? '' : translated(field.labelname)
  return (
    <Pic
      alt={name}
      accessible={!!name}
      source={picture.source}
      resizeMode={field.resizeMode ?? 'cover'}
      onError={picture.address ? onFailed : undefined}
      style={(override ? [style, override] : style) as StyleProp<ImageStyle>}
    />
  )
}

/** Room for a finger around a small picture. It takes none from what stands beside it. */
const reachOf = ({ width, height }: TextStyle): TextStyle | undefined => {
  const room = (touch - Math.min(...[width, height].filter((side) => typeof side === 'number'))) / 2
  return room > 0 ? { padding: room, margin: -room } : undefined
}

/** `picture` is the style of what is pressed, where that can be small. */
export const pressable = (
  { field, onPress }: ImageParts,
  content: ReactNode,
  style?: TextStyle,
  picture: TextStyle = {},
) => {
  if (!onPress) return <View style={style}>{content}</View>
  const reach = reachOf(picture)
  const button = (
    <Press label={translated(field.labelname) || translate('picture')} style={reach ?? style} onPress={onPress}>
      {content}
    </Press>
  )
  return reach ? <View style={style}>{button}</View> : button
}
