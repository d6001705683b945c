// biome-ignore lint/style/noRestrictedImports: Here it is drawn.
import { Image, type ImageProps } from 'react-native'

/**
 * Every picture that the app draws. Android would keep those of a server as large as they are stored, a photo with 48 MB, until
 * the later ones of a screen find no room.
 */
export const Pic = (props: ImageProps) => <Image resizeMethod="resize" {...props} />
