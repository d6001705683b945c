import { processColor } from 'react-native'

const numberOf = (text: unknown): number | undefined => {
  const color = typeof text === 'string' ? processColor(text.trim().toLowerCase()) : undefined
  return typeof color === 'number' ? color >>> 0 : undefined
}
const hex = (color: number) => `#${color.toString(16).padStart(6, '0')}`

/** A colour in the one way that texts on it can be measured against, "#377cd6"; nothing for a text that is none. */
export const plainColor = (text: unknown): string | undefined => {
  const color = numberOf(text)
  // What can be seen through is no ground for a text.
  return color !== undefined && color >>> 24 === 255 ? hex(color & 0xffffff) : undefined
}

/** The same for one that can be seen through, as it looks over that plain colour. */
export const colorOver = (text: unknown, below: string): string | undefined => {
  const color = numberOf(text)
  if (color === undefined) return undefined
  const share = (color >>> 24) / 255
  const under = Number.parseInt(below.slice(1), 16)
  const mixed = [16, 8, 0].map(
    (shift) => Math.round(share * ((color >> shift) & 255) + (1 - share) * ((under >> shift) & 255)) << shift,
  )
  return hex(mixed[0] + mixed[1] + mixed[2])
}

/** The colour that a record names; nothing for a text that is none, as on it no text could be read. */
export const colourIn = (value: unknown): string | undefined =>
  numberOf(value) === undefined ? undefined : String(value).trim()

const byte = () => Math.floor(Math.random() * 256)

export const random_rgba = () => `rgba(${byte()},${byte()},${byte()},50)`

/** Of "ff8000" it makes "255,128,0". */
export const hexToRgb = (hex: string) => {
  const colour = /^[\da-f]+$/i.test(hex) ? Number.parseInt(hex, 16) : 0
  return [colour >> 16, colour >> 8, colour].map((part) => part & 255).join(',')
}

/** One colour a name, so that a person's avatar looks the same everywhere. */
export const listAvatarName = (name: unknown) => {
  const letters = typeof name === 'string' && name ? name.slice(0, 2) : 'ab'
  let hash = 0
  for (let index = 0; index < letters.length; index++) hash = (letters.charCodeAt(index) + 31 * hash) | 0
  return `hsl(${hash % 360}, 80%, 40%)`
}
