import { LinearGradient } from 'expo-linear-gradient'
import { StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { getHeight, getWidth, setHeight, setWidth } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { barInk, Gradient, Icon, palette, pictures } from '@/core/ui'
import { isOn } from '@/core/values'
import { variantsOf } from '../../field/variants'
import { AudioRecorder, AudioRecorderComp, VideoPlayer } from '../../media'
import { looksOf } from '../looks'
import { editImage, fileLine } from './editable'
import { initials } from './initials'
import { drawPicture, type ImageLayout, pressable } from './parts'
import { noPicture } from './picture'
import { WayOut } from './WayOut'

/** A picture in its box; `base` is what it looks like where the field's own style says nothing else. */
const boxed = (base: () => TextStyle): ImageLayout => {
  const lookParts = ({ style, containerStyle }: FieldMeta) => ({ picture: [base(), style], box: containerStyle })
  return (parts) => {
    const { field, picture } = parts
    if (field.errorimage === 'none' && picture.source === noPicture) return null
    const looks = looksOf(field, lookParts)
    return pressable(parts, drawPicture(parts, looks.picture), looks.box, looks.picture)
  }
}

const avatarParts = ({ style, containerStyle }: FieldMeta) => ({
  picture: [{ width: setHeight(5), height: setHeight(5), borderRadius: setHeight(5) }, style],
  box: containerStyle,
})
const avatar: ImageLayout = (parts) => {
  const looks = looksOf(parts.field, avatarParts)
  const letter = parts.picture.source === noPicture ? initials(parts.place, parts.field, looks.picture) : null
  return letter ? (
    <View style={looks.box}>{letter}</View>
  ) : (
    pressable(parts, drawPicture(parts, looks.picture), looks.box, looks.picture)
  )
}

/** Behind everything that follows. */
const backdrop = (): TextStyle => ({ position: 'absolute', top: 0, left: 0, width: getWidth(), height: getHeight() })
const imageBackground: ImageLayout = (parts) => {
  const { backgroundImageGradient, gradientColors, style } = parts.field
  const place = { ...backdrop(), ...style }
  const picture = drawPicture(parts, place)
  if (!isOn(backgroundImageGradient)) return picture
  // The texts on it have the colour of those on the company's gradient.
  const shade = barInk() === palette.card ? 'rgba(0, 0, 0, 0.5)' : 'rgba(255, 255, 255, 0.7)'
  return (
    <>
      {picture}
      <LinearGradient colors={gradientColors ?? [shade, shade]} pointerEvents="none" style={place} />
    </>
  )
}

export const gradientHeader: ImageLayout = ({ field }) => <Gradient style={[backdrop(), field.style]} />

const corner = (): ViewStyle => ({ position: 'absolute', top: setHeight(3), left: setWidth(2) })

/** A picture as the screen's header, with the way back or to the side menu in its corner. */
const headerImage: ImageLayout = (parts) => {
  const { field } = parts
  return (
    <View style={field.containerStyle}>
      {pressable(parts, drawPicture(parts, { width: '100%', height: 100, ...field.style }))}
      {isOn(field.backgroundImageGradient) ? (
        <LinearGradient
          colors={field.gradientColors ?? ['transparent', 'rgba(0,0,0,0.8)']}
          start={field.gradientStart}
          end={field.gradientEnd}
          pointerEvents="none"
          style={[StyleSheet.absoluteFill, { borderRadius: field.style?.borderRadius ?? 0 }]}
        />
      ) : null}
      <WayOut goesBack={field.icon === 'goBack'} style={corner()} />
    </View>
  )
}

/** A glyph that the template or the record names, or a picture as small as one. */
const icon: ImageLayout = (parts) => {
  const { field, place, override } = parts
  const named = place.record().icon
  const own = typeof named === 'string' && !named.includes('/storage/uploads') ? named : undefined
  const name = field.iconname || own?.replace('icon-thumbs-up3', 'thumbs-up')
  if (!name && parts.picture.missing && field.errorimage === 'none') return null
  const drawn =
    name || parts.picture.missing ? (
      <Icon name={name} style={[field.style, override]} />
    ) : (
      drawPicture(parts, { width: 24, height: 24, ...field.style })
    )
  return field.containerStyle ? <View style={field.containerStyle}>{drawn}</View> : drawn
}

const image = boxed(() => ({ width: 100, maxWidth: '100%', height: 100, borderRadius: 10 }))

/** What each render type of a picture looks like; any other is a plain picture in lists, a file's name in forms. */
export const imageVariants = variantsOf<ImageLayout>('RenderImage', {
  image,
  slideImage: boxed(() => ({ width: '100%', height: setHeight(28) })),
  listImageBackground: boxed(() => ({
    width: '100%',
    height: (3 * (getWidth() - 60)) / 4,
    borderTopLeftRadius: 10,
    borderTopRightRadius: 10,
  })),
  avatar,
  icon,
  headerImage,
  imageBackground,
  imageBackgroundLogin: (parts) => imageBackground({ ...parts, picture: { source: pictures['loginBackground.png'] } }),
  gradientHeader,
  editImage,
  audioRecorder: ({ field }) => <AudioRecorderComp item={field} />,
  recordAudio: ({ field }) => <AudioRecorder item={field} />,
  videoPlayer: ({ field }) => <VideoPlayer item={field} />,
})
export const otherwise = (isList: boolean) => (isList ? image : fileLine)
