import { useState } from 'react'
import { Image, type ImageSource, type ImageStyle, type StyleProp } from 'react-native'
import { pictures } from '@/core/ui'

interface Props {
  /** An address, or a picture of the app's own. */
  source?: ImageSource
  style?: StyleProp<ImageStyle>
}

/** A small picture of a stored file; one that does not load gives way to the picture for none. */
export const FilePicture = ({ source, style }: Props) => {
  const [failed, setFailed] = useState<string>()
  const address = typeof source === 'object' && 'uri' in source ? source.uri : undefined
  const isShown = source !== undefined && (!address || address !== failed)
  return (
    <Image
      alt=""
      source={isShown ? source : pictures['noimage.png']}
      style={style}
      onError={isShown && address ? () => setFailed(address) : undefined}
    />
  )
}
