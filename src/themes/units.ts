import { Platform } from 'react-native'

/** Sizes in the short forms that templates are written in: design pixels H, W and F (fonts), per cents SH and SW. */
export { fontPixel as F, heightPixel as H, setHeight as SH, setWidth as SW, widthPixel as W } from '@/core/sizes'

/** A browser counts as Android. */
export const ios = Platform.OS === 'ios'
