import type { ReactElement, ReactNode } from 'react'
import { Image, type ImageStyle, type StyleProp, type TextStyle, View } from 'react-native'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Press } from '@/core/ui'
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

export const view = ({ field, place, picture, override, onFailed, onPress }: ImageParts, style: TextStyle) => {
  // A button around it has the name already, and in a list each row would say it again.
  const name = onPress || place.kind === 'listRow' ? '' : translated(field.labelname)
  return (
    <Image
      alt={name}
      accessible={!!name}
      source={picture.source}
      resizeMode={field.resizeMode ?? 'cover'}
      onError={picture.address ? onFailed : undefined}
      style={(override ? [style, override] : style) as StyleProp<ImageStyle>}
    />
  )
}

export const pressable = ({ field, onPress }: ImageParts, content: ReactNode, style?: TextStyle) =>
  onPress ? (
    <Press label={translated(field.labelname) || translate('picture')} style={style} onPress={onPress}>
      {content}
    </Press>
  ) : (
    <View style={style}>{content}</View>
  )
