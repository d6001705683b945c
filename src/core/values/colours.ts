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
