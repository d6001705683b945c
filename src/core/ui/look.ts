import { Platform, type TextStyle } from 'react-native'
import { Colors } from '../config'
import { plainColor } from '../values/colours'
import { remembered } from '../values/remembered'

export { isLow, isWide, pageWidth, pairWidth, wideWidth } from '../sizes'

/** The one spacing scale. */
export const space = { xs: 4, s: 8, m: 12, l: 16, xl: 24, xxl: 32 } as const
export const radius = { s: 6, m: 10, l: 16, round: 999 } as const
/** What a page leaves free at both sides: headings, filters, cards, fields and buttons share these edges. */
export const gutter = 20
/**
 * On phones names in Arabic or Hebrew letters stand where all others do. A browser puts them to the other side, away from
 * their label and beside the next one's value.
 */
export const fromLeft = (Platform.OS === 'web' ? { textAlign: 'left' } : {}) as TextStyle
/** The least height and width of anything that a finger presses. */
export const touch = 44

/** Colours that no tenant changes. The accent is `Colors.DEFAULT_COLOR`: read it while drawing, it changes at run time. */
export const palette = {
  ink: '#1F2933',
  soft: '#52606D',
  /** Still readable on white and on the ground colour. */
  faint: '#616E7C',
  /** Around and below what can be filled in. */
  edge: '#C0CAD4',
  /** Between things. */
  line: '#DFE4EA',
  /** Behind something that stands out from a card or page without a colour. */
  fill: '#E9EDF2',
  ground: '#F3F5F8',
  card: '#FFFFFF',
  danger: '#C62828',
  success: '#1B7F4D',
  warning: '#A85808',
  shade: 'rgba(17, 24, 39, 0.45)',
} as const

export const shadow = {
  card: { boxShadow: '0 1px 3px rgba(31, 41, 51, 0.10)' },
  raised: { boxShadow: '0 6px 20px rgba(31, 41, 51, 0.18)' },
} as const

/** Red, green and blue of a colour in whatever way it is written; nothing for what can be seen through. */
const channelsOf = remembered((color) =>
  plainColor(color)
    ?.match(/[\da-f]{2}/g)
    ?.map((channel) => Number.parseInt(channel, 16)),
)

/** From 0 for black to 1 for white, as the eye sees it. */
const lightOf = (channels: number[]) => {
  const [red, green, blue] = channels.map((channel) => {
    const part = channel / 255
    return part <= 0.04 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** White, or dark where white could not be read: accent colours come from tenants and scripts. */
export const textOn = (background: string) =>
  lightOf(channelsOf(background) ?? [0, 0, 0]) > 0.3 ? palette.ink : palette.card

/** Whether a text is that light because it stands on a colour, where neither red nor grey could be read. */
export const isOnColor = (ink: unknown) => typeof ink === 'string' && lightOf(channelsOf(ink) ?? [0, 0, 0]) > 0.5

/** Not as good as white: the greys of texts were not chosen for it. */
export const isColoured = (ground: string) => lightOf(channelsOf(ground) ?? [255, 255, 255]) < 0.75

/** The colour where it can be read on the ground; else a deeper one of its kind, or the one of white and dark that can. */
export const legible = (color: string, ground: string, least = 4.5) => {
  const [one, other] = [channelsOf(color), channelsOf(ground)]
  if (!one || !other) return color
  const under = lightOf(other)
  const [light, dim] = [lightOf(one), under].sort((a, b) => b - a)
  if ((light + 0.05) / (dim + 0.05) >= least) return color
  return under > 0.7 && light === under ? onTint(color) : textOn(ground)
}

/** White, or dark on the bars of a company whose colours are light. */
export const barInk = () => textOn(Colors.DEFAULT_GRADIENT_COLORS.at(-1)!)

/** The colour, or a darker one of its kind that is no lighter than `most`. */
export const deepened = (color: string, most: number) => {
  const channels = channelsOf(color)
  const light = lightOf(channels ?? [0, 0, 0])
  if (!channels || light <= most) return color
  const [red, green, blue] = channels.map((channel) => Math.round(channel * (most / light) ** (1 / 2.2)))
  return `rgb(${red}, ${green}, ${blue})`
}

/** The colour for texts on white and on the page's ground: a light one could not be read there. */
export const readable = (color: string) => deepened(color, 0.16)
/** The same on a light ground of its own kind. */
export const onTint = (color: string) => deepened(color, 0.11)

/** The colour as a ground for small texts: one that carries white may have to be a little darker for that. */
export const solid = (color: string) => (textOn(color) === palette.card ? readable(color) : color)
