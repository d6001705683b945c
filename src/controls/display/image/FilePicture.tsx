import type { ImageResizeMode, ImageSource, ImageStyle, StyleProp } from 'react-native'
import { pictures, useFailed } from '@/core/ui'
import { Pic } from '@/platform/Pic'

interface Props {
  /** An address, or a picture of the app's own. */
  source?: ImageSource
  resizeMode?: ImageResizeMode
  style?: StyleProp<ImageStyle>
}

/** A small picture of a stored file; one that does not load gives way to the picture for none. */
export const FilePicture = ({ source, resizeMode, style }: Props) => {
  const [failed, noteFailed] = useFailed()
  const address = typeof source === 'object' && 'uri' in source ? source.uri : undefined
  const isShown = source !== undefined && !(address && failed.includes(address))
  return (
    <Pic
      alt=""
      source={isShown ? source : pictures['noimage.png']}
      resizeMode={resizeMode}
      style={style}
      onError={isShown && address ? () => noteFailed(address) : undefined}
    />
  )
}
