import { type StyleProp, Text, type TextStyle } from 'react-native'
import { translate } from '@/core/language'
import { checkTypeAndTranslate } from '@/core/values'

export const translated = (text: unknown) => String(checkTypeAndTranslate(text ?? '', translate))

/** Templates give exact sizes: these texts do not follow the device's text size. */
export const words = (text: string, style: StyleProp<TextStyle>, lines?: number) => (
  <Text allowFontScaling={false} numberOfLines={lines} style={style}>
    {text}
  </Text>
)
