import { processColor } from 'react-native'

/** A colour in the one way that texts on it can be measured against, "#377cd6"; nothing for a text that is none. */
export const plainColor = (text: unknown): string | undefined => {
  const color = typeof text === 'string' ? processColor(text.trim().toLowerCase()) : undefined
  // What can be seen through is no ground for a text.
  if (typeof color !== 'number' || color >>> 24 !== 255) return undefined
  return `#${(color & 0xffffff).toString(16).padStart(6, '0')}`
}

/** The colour that a record names; nothing for a text that is none, as on it no text could be read. */
export const colourIn = (value: unknown): string | undefined =>
  typeof value === 'string' && typeof processColor(value.trim().toLowerCase()) === 'number' ? value.trim() : undefined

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
