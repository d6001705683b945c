import type { ReactNode } from 'react'
import { Text, type TextStyle } from 'react-native'
import { Fonts } from '@/core/config'
import { ownMember, withoutCodes } from '@/core/values'
import { lookOf } from '../field/style'

const bold: TextStyle = { fontFamily: Fonts.nunitoBold }
const italic: TextStyle = { fontStyle: 'italic' }
const underlined: TextStyle = { textDecorationLine: 'underline' }
const struck: TextStyle = { textDecorationLine: 'line-through' }
const tags: Record<string, TextStyle> = {
  b: bold,
  strong: bold,
  i: italic,
  em: italic,
  u: underlined,
  ins: underlined,
  s: struck,
  strike: struck,
  del: struck,
}
const readable = (text: string) => withoutCodes(text).replace(/\s+/g, (room) => (room.includes('\n') ? ' ' : room))

const colourIn = (attributes: string): TextStyle | undefined => {
  const [, , css] = /\bstyle=(["'])(.*?)\1/i.exec(attributes) ?? []
  const color = lookOf(css)?.color ?? /\bcolor=["']?([#\w]+)/i.exec(attributes)?.[1]
  return color ? { color } : undefined
}

/** Links, pictures and tables need the whole renderer. */
export const isSimple = (html: string) => !/<(a|img|table|iframe|style|script)\b/i.test(html)

/** Simple markup as one text: in a row it ends where any other text would. */
export const richText = (html: string): ReactNode => {
  const parts: ReactNode[] = []
  const open: { tag: string; look?: TextStyle }[] = []
  let line = ''
  for (const piece of html.split(/(<[^<>]*>)/)) {
    const [, closing, name, attributes] = /^<(\/?)([a-z]\w*)(?!\w)([^>]*)>$/i.exec(piece) ?? []
    const tag = name?.toLowerCase()
    if (!tag) {
      const text = /^<[!/a-z].*>$/is.test(piece) ? '' : readable(piece)
      if (!text || (!text.trim() && (line || !parts.length))) continue
      parts.push(
        <Text key={parts.length} style={open.map(({ look }) => look)}>
          {line + text}
        </Text>,
      )
      line = ''
      continue
    }
    if (parts.length && /^(br|hr|p|div|li|h\d)$/.test(tag)) line = '\n'
    const opened = open.findLastIndex((each) => each.tag === tag)
    if (!closing) open.push({ tag, look: ownMember(tags, tag) ?? colourIn(attributes) })
    else if (opened >= 0) open.length = opened
  }
  return parts
}
