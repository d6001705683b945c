import FontAwesome from '@expo/vector-icons/FontAwesome'
import type { StyleProp, TextStyle } from 'react-native'
import { palette } from './look'

const glyphs = FontAwesome.glyphMap as Record<string, number>

/** Names that arrive in spellings of other icon sets. */
const aliases: Record<string, string> = {
  'arrow-left': 'arrow-left',
  'ios-arrow-back': 'chevron-left',
  'ios-arrow-forward': 'chevron-right',
  'ios-arrow-down': 'chevron-down',
  'ios-close': 'times',
  'ios-search': 'search',
  'ios-menu': 'bars',
}

/** The icon that a server name such as "fa-users fa-lg" means; a folder when there is none of that name. */
export const iconName = (name: unknown): string => {
  const words = String(name ?? '').trim()
  const plain = /(?:^|\s)fa-([^\s]+)/.exec(words)?.[1] ?? words.split(/\s/)[0].replace(/^icon-/, '')
  const found = aliases[plain] ?? plain
  return found in glyphs ? found : 'folder'
}

interface Props {
  name: unknown
  size?: number
  color?: string
  style?: StyleProp<TextStyle>
}

/** Decoration: what it stands beside, or the button around it, carries the name. */
export const Icon = ({ name, size = 20, color = palette.soft, style }: Props) => (
  <FontAwesome name={iconName(name) as never} size={size} color={color} style={style} aria-hidden />
)
