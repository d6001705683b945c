import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native'
import { isOnColor, palette, sharedStyle } from '@/core/ui'
import { remembered } from '@/core/values'

type Look = TextStyle & ViewStyle

const known = new Set(
  (
    'color backgroundColor opacity fontSize fontWeight fontStyle fontFamily lineHeight letterSpacing textAlign ' +
    'textTransform textDecorationLine width height minWidth minHeight maxWidth maxHeight ' +
    'margin marginTop marginBottom marginLeft marginRight padding paddingTop paddingBottom paddingLeft paddingRight ' +
    'border borderWidth borderColor borderStyle borderRadius borderTopWidth borderBottomWidth borderLeftWidth ' +
    'borderRightWidth borderTopColor borderBottomColor borderLeftColor borderRightColor'
  ).split(' '),
)
const otherNames: Record<string, string> = { background: 'backgroundColor', textDecoration: 'textDecorationLine' }

const camelCased = (name: string) => name.trim().replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase())

const readValue = (text: string) => {
  const value = text.trim().replace(/^["']|["']$/g, '')
  return /^-?\d+(\.\d+)?(px|pt)?$/.test(value) ? Number.parseFloat(value) : value
}

const border = (text: string): Look => {
  const [, width, , color] = /^(\d+)(?:px)?\s+(solid|dashed|dotted)\s+(\S.*)$/.exec(text) ?? []
  return width ? { borderWidth: Number(width), borderColor: color } : {}
}

const parse = remembered((css: string): Look => {
  const look: Record<string, unknown> = {}
  // Declarations end at a comma or semicolon that stands neither in quotes nor in brackets.
  for (const declaration of css.match(/(?:"[^"]*"|'[^']*'|\([^()]*\)|[^,;"'(])+/g) ?? []) {
    const [, name, text] = /^([^:]+):(.+)$/s.exec(declaration) ?? []
    if (!name) continue
    const key = otherNames[camelCased(name)] ?? camelCased(name)
    const value = readValue(text.replace(/!important/, ''))
    if (key === 'border') Object.assign(look, border(String(value)))
    else if (known.has(key) && value !== '') look[key] = key === 'fontWeight' ? String(value) : value
  }
  return look as Look
})

/** The look that a script gave a field, as text such as `fontSize:"12px",color:red`. What cannot be read is left out. */
export const lookOf = (css: unknown): Look | undefined => {
  if (typeof css === 'object' && css) return css as Look
  return typeof css === 'string' && css ? parse(css) : undefined
}

const ofText = /^(color|font|lineHeight|letterSpacing|text|includeFont)/
const ofInput = /^(color|font|lineHeight|letterSpacing|text|includeFont|padding)/

/** Templates style a box by one record; its frame and its text take their shares of it. */
const split = (parts: RegExp, styles: unknown[]): { frame: ViewStyle; text: TextStyle } => {
  const frame: ViewStyle = {}
  const text: TextStyle = {}
  for (const [key, value] of Object.entries(StyleSheet.flatten(styles as never) ?? {})) {
    Object.assign(parts.test(key) ? text : frame, { [key]: value })
  }
  return { frame: sharedStyle(frame), text: sharedStyle(text) }
}
export const splitLook = (...styles: unknown[]) => split(ofText, styles)
/** The text of an input fills its box: the room around it is its own. */
export const splitInputLook = (...styles: unknown[]) => split(ofInput, styles)

/** What a script has locked is paler than the rest. */
export const lockedInk = (style: StyleProp<TextStyle>): TextStyle =>
  isOnColor(StyleSheet.flatten(style)?.color) ? { opacity: 0.75 } : { color: palette.faint }

/** Without a frame a box has no ground and no inner edges either: its text stands in line with its label. */
export const isFlat = ({ borderWidth }: ViewStyle) => borderWidth === 0
