import moreGlyphs from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome.json'
import codes from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome5Free.json'
import styles from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome5Free_meta.json'
import { type StyleProp, Text, type TextStyle } from 'react-native'
import { useInk } from './ground'
import { palette } from './look'
import { sharedStyle } from './sharedStyle'

interface Glyph {
  text: string
  fontFamily: string
}
const glyphs = new Map<string, Glyph>()
for (const [name, code] of Object.entries(moreGlyphs)) {
  glyphs.set(name, { text: String.fromCodePoint(code), fontFamily: 'moreIcons' })
}
for (const name of styles.solid) {
  const code = (codes as Record<string, number>)[name]
  glyphs.set(name, { text: String.fromCodePoint(code), fontFamily: 'icons' })
}

/** Names that arrive in spellings of other icon sets. */
const aliases: Record<string, string> = {
  add: 'plus',
  alarm: 'bell',
  alert: 'exclamation-triangle',
  'alert-circle': 'exclamation-circle',
  'arrow-back': 'chevron-left',
  'arrow-down': 'chevron-down',
  'arrow-forward': 'chevron-right',
  attachment: 'paperclip',
  body: 'user',
  close: 'times',
  flashlight: 'bolt',
  location: 'map-marker-alt',
  mail: 'envelope',
  'male-female': 'venus-mars',
  menu: 'bars',
  'people-circle': 'users',
  'phone-portrait': 'mobile-alt',
  settings: 'cog',
  time: 'clock',
}

const find = (name: string): string | undefined =>
  glyphs.has(name) ? name : Object.hasOwn(aliases, name) ? aliases[name] : undefined

/** The icon that a server name such as "fa-users fa-lg" means; a folder when there is none of that name. */
export const iconName = (name: unknown): string => {
  const words = String(name ?? '').trim()
  const plain = /(?:^|\s)fa-([^\s]+)/.exec(words)?.[1] ?? words.split(/\s/)[0]
  const bare = plain.replace(/^(icon|ios|md)-/, '').replace(/-(outline|sharp)$/, '')
  return find(plain) ?? find(bare) ?? find(bare.replace(/(?<!\d)\d+$/, '')) ?? 'folder'
}

interface Props {
  name: unknown
  size?: number
  color?: string
  style?: StyleProp<TextStyle>
}

/** Decoration: what it stands beside, or the button around it, carries the name. */
export const Icon = ({ name, size = 20, color = palette.soft, style }: Props) => {
  const { text, fontFamily } = glyphs.get(iconName(name))!
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      selectable={false}
      style={[
        sharedStyle({ fontSize: size, color, textAlign: 'center' }),
        style,
        useInk({ color }, style),
        sharedStyle({ fontFamily, fontWeight: 'normal' }),
      ]}
    >
      {text}
    </Text>
  )
}
