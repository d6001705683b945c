/*
 * Draws the company's pictures from shapes: people, signatures, goods, news and logos. picture
 * checks the path and looks among those already drawn before draw picks the scene by kind, builds
 * its layers and hands them to paint. The height of a picture counts as 100 units, so wide ones
 * have more across: 250 for signatures at 120 by 300, about 178 for news at 270 by 480. Layers are
 * listed from the ground to the front, so their order matters.
 */
import { maker } from '../company/made.ts'
import { both, box, circle, ellipse, type Layer, paint, polygon } from './paint.ts'

/**
 * Reaches from -400 to 600 across and one unit past the top and bottom, so it fills the wide news
 * pictures as well as the square ones.
 */
const ground = (top: string, bottom: string): Layer => ({ shape: box(-400, -1, 1000, 102), fill: [top, bottom] })
/**
 * y is the middle of the flat ellipse. Things whose foot is not near 84 pass their own, as the
 * tool does with 80.
 */
const shadow = (width: number, y = 84): Layer => ({ shape: ellipse(50, y, width, 3.5), fill: '#1B2A3A', alpha: 0.12 })

/** An employee: odd numbers get short hair. */
const person = (number: number): Layer[] => {
  // Number 4 gives 4 * 97 + 5 = 393. Skin, hair colour, shirt and ground are all picked through
  // this, while the length of the hair depends on the number directly.
  const { one } = maker(number * 97 + 5)
  const skin = one(['#F1C9A5', '#E8B88F', '#DDA77B'])
  const hair = one(['#2B2523', '#3A2C28', '#1F1D20', '#4A3B36'])
  const shirt = one(['#3E7CB1', '#5A9E6F', '#C9734B', '#7C6BAF', '#C2566E', '#4B5D73'])
  const [top, bottom] = one([
    ['#DCEBF5', '#BCD6E8'],
    ['#E5F1E3', '#C7E0C5'],
    ['#F8EBDD', '#EFD3B4'],
    ['#ECE6F5', '#D3C8E8'],
  ])
  const women = [1, 2, 3, 5, 7, 9, 11, 15, 16, 18, 19, 21, 24, 26]
  // Long hair is a box from 24 down to 70, listed before the shirt and face so that they cover its
  // middle. Number 5 is in the list and gets it; 4 is not, nor is anything above 26.
  const long = women.includes(number)
  return [
    ground(top, bottom),
    ...(long ? [{ shape: box(28, 24, 44, 46, 21), fill: hair }] : []),
    { shape: ellipse(50, 106, 36, 34), fill: shirt },
    { shape: polygon([40, 70], [60, 70], [50, 86]), fill: skin },
    { shape: box(43, 56, 14, 20, 6), fill: skin },
    { shape: ellipse(50, 43, 16.5, 20), fill: skin },
    {
      shape: both(ellipse(50, 40, 19, 21.5), polygon([20, 0], [80, 0], [80, 36], [60, 29], [42, 34], [20, 40])),
      fill: hair,
    },
    { shape: circle(43.5, 44, 1.7), fill: '#2A2422' },
    { shape: circle(56.5, 44, 1.7), fill: '#2A2422' },
    { shape: both(ellipse(50, 50.5, 5.5, 4), box(40, 52, 20, 10)), fill: '#B5574E' },
  ]
}

/**
 * The body runs from 20 to 84, with a grey strip 5 high at either end. The second colour appears
 * only in the circle on the label.
 */
const can = (colour: string, label: string): Layer[] => [
  shadow(17),
  { shape: box(34, 20, 32, 64, 6), fill: colour },
  { shape: box(34, 20, 32, 5, 2), fill: '#C9CFD6' },
  { shape: box(34, 79, 32, 5, 2), fill: '#C9CFD6' },
  { shape: box(34, 38, 32, 26), fill: '#FFFFFF', alpha: 0.9 },
  { shape: circle(50, 51, 8), fill: label },
]

/** What a product looks like by its kind, in its own two colours. */
const goods: Record<string, (colour: string, second: string) => Layer[]> = {
  // The parts overlap: the neck ends at 32 but the shoulders start at 26, and these end at 42
  // where the body has begun at 38. Without that, ground could show between them.
  bottle: (colour, second) => [
    shadow(14),
    { shape: box(45, 12, 10, 20, 2), fill: second },
    { shape: polygon([45, 26], [55, 26], [65, 42], [35, 42]), fill: colour },
    { shape: box(35, 38, 30, 46, 5), fill: colour },
    { shape: box(35, 50, 30, 20), fill: '#FFFFFF', alpha: 0.9 },
    { shape: box(40, 57, 20, 3, 1.5), fill: second },
    { shape: box(43, 63, 14, 2.4, 1.2), fill: second, alpha: 0.5 },
  ],
  can,
  bag: (colour, second) => [
    shadow(24),
    { shape: polygon([28, 24], [72, 24], [76, 84], [24, 84]), fill: colour },
    { shape: box(28, 17, 44, 9, 3), fill: second },
    { shape: ellipse(50, 55, 15, 12), fill: '#FFFFFF', alpha: 0.92 },
    { shape: circle(50, 55, 6), fill: second },
  ],
  // The three faces meet at (50, 46), so moving that corner means changing four polygons. The top
  // is laid twice, in white and then thinly in the main colour, which makes it a lighter tint of
  // the left side.
  box: (colour, second) => [
    shadow(30, 82),
    { shape: polygon([22, 36], [50, 46], [50, 84], [22, 73]), fill: colour },
    { shape: polygon([78, 36], [50, 46], [50, 84], [78, 73]), fill: second },
    { shape: polygon([22, 36], [50, 26], [78, 36], [50, 46]), fill: '#FFFFFF', alpha: 0.65 },
    { shape: polygon([22, 36], [50, 26], [78, 36], [50, 46]), fill: colour, alpha: 0.35 },
    { shape: polygon([34, 31.7], [40, 29.5], [68, 39.6], [62, 41.8]), fill: '#FFFFFF', alpha: 0.7 },
  ],
  bucket: (colour, second) => [
    shadow(23),
    { shape: polygon([27, 32], [73, 32], [68, 84], [32, 84]), fill: colour },
    { shape: box(24, 26, 52, 8, 4), fill: second },
    { shape: polygon([30, 48], [70, 48], [68, 68], [32, 68]), fill: '#FFFFFF', alpha: 0.9 },
    { shape: box(38, 56, 24, 4, 2), fill: second },
  ],
  // The foot is the box from 72 to 80, which is why the shadow lies higher than usual.
  tool: (colour, second) => [
    shadow(24, 80),
    { shape: box(22, 34, 46, 22, 8), fill: colour },
    { shape: box(66, 40, 9, 10, 2), fill: '#8A949E' },
    { shape: box(74, 43.5, 14, 3, 1.5), fill: '#5F6973' },
    { shape: polygon([30, 54], [46, 54], [42, 76], [26, 76]), fill: second },
    { shape: box(22, 72, 26, 8, 3), fill: colour },
    { shape: box(30, 41, 20, 3, 1.5), fill: '#FFFFFF', alpha: 0.7 },
  ],
  // The pale circle of radius 24 comes before the bulb of 19 and so remains as a ring of light 5
  // wide around it.
  lamp: (colour, second) => [
    shadow(16),
    { shape: circle(50, 42, 24), fill: '#FFF3C4', alpha: 0.8 },
    { shape: circle(50, 42, 19), fill: colour },
    { shape: polygon([39, 55], [61, 55], [58, 68], [42, 68]), fill: colour },
    { shape: box(42, 66, 16, 5, 2), fill: second },
    { shape: box(42, 72, 16, 5, 2), fill: second },
    { shape: box(45, 78, 10, 5, 2.5), fill: '#5F6973' },
  ],
  screen: (colour, second) => [
    shadow(22, 85),
    { shape: box(18, 22, 64, 44, 4), fill: '#36424F' },
    { shape: box(21, 25, 58, 36, 2), fill: [colour, second] },
    { shape: polygon([44, 66], [56, 66], [58, 80], [42, 80]), fill: '#8A949E' },
    { shape: box(34, 79, 32, 4, 2), fill: '#5F6973' },
  ],
  paper: (colour, second) => [
    shadow(24, 85),
    { shape: box(27, 22, 46, 62, 3), fill: '#FFFFFF' },
    { shape: box(27, 22, 46, 14, 3), fill: colour },
    { shape: box(34, 44, 32, 3, 1.5), fill: second, alpha: 0.6 },
    { shape: box(34, 52, 32, 3, 1.5), fill: second, alpha: 0.6 },
    { shape: box(34, 60, 22, 3, 1.5), fill: second, alpha: 0.6 },
    { shape: circle(62, 73, 5), fill: colour },
  ],
}

/**
 * width is the number of units across at a height of 100. For 178 the sun stands at about 128, the
 * far hill is centred at 44.5 and the near one at about 139, so the scene keeps its proportions at
 * other widths.
 */
const hills = (width: number, sky: [string, string], far: string, near: string, sun: string): Layer[] => [
  ground(...sky),
  { shape: circle(width * 0.72, 34, 13), fill: sun },
  { shape: ellipse(width * 0.25, 96, width * 0.42, 40), fill: far },
  { shape: ellipse(width * 0.78, 104, width * 0.45, 40), fill: near },
]
/**
 * The type is taken from the sky parameter of hills; without it the pairs would be plain arrays of
 * any length and could not be passed on.
 */
const skies: Parameters<typeof hills>[1][] = [
  ['#BFE0F2', '#F4E8D2'],
  ['#F6D8B8', '#F9EDDC'],
  ['#C9D7F0', '#EDE3F2'],
  ['#D2ECE0', '#F3F3DD'],
]
/**
 * The far hill comes first in each pair, the near one second.
 */
const lands = [
  ['#7FB58A', '#4E8F6B'],
  ['#D09A63', '#A9713F'],
  ['#8E86B8', '#625A93'],
  ['#8FBF72', '#5B8F4A'],
]

/**
 * The peaks are a polygon cut to a circle of 41, which leaves a white rim 5 wide inside the outer
 * circle of 46.
 */
const logo = (colour: string, light: string): Layer[] => [
  { shape: circle(50, 50, 46), fill: '#FFFFFF' },
  {
    shape: both(circle(50, 50, 41), polygon([0, 100], [0, 78], [34, 36], [52, 60], [64, 46], [100, 84], [100, 100])),
    fill: colour,
  },
  { shape: circle(66, 32, 9), fill: light },
]

/** A line of a pen, wide at first and flat at its end. */
const signature: Layer = {
  // A shape can be a function of the point: here the result is negative inside the line and
  // positive outside.
  shape: (x, y) => {
    // The height of the waves shrinks evenly along the line: about 35 at x = 20, 19 at 125 and 3
    // at 230.
    const swing = 38 * (1 - x / 250)
    // The vertical distance to the wave is divided by the length that goes with its slope, which
    // comes close to the true distance. Without this the line would get thin where it is steep.
    const away = Math.abs(y - 50 - swing * Math.sin(x / 7)) / Math.hypot(1, (swing / 7) * Math.cos(x / 7))
    // The largest of the three decides, so a point is inside only within 1.3 of the wave and
    // between 20 and 230 across.
    return Math.max(away - 1.3, 20 - x, x - 230)
  },
  fill: '#1D2B4F',
}

/** Pictures by path: "people/4", "goods/bottle-3", "news/2", "company/altan". */
const draw = (kind: string, name: string): Buffer | undefined => {
  // A name that is not a number, or is 0, gives person 1.
  if (kind === 'people') return paint(person(Number(name) || 1), 160)
  // The name is not used: all signatures look the same.
  if (kind === 'signatures') return paint([signature], 120, 300)
  if (kind === 'goods') {
    // "bottle-3" gives the form bottle and the number 3, and so 3 * 31 + 6 = 99 for maker. A name
    // without a number, such as "can", counts as number 0 and gives 3.
    const [form, number = '0'] = name.split('-')
    const { one } = maker(Number(number) * 31 + form.length)
    const [colour, second] = one([
      ['#4C9BD1', '#2C6A9B'],
      ['#E0795B', '#B04E33'],
      ['#62B27B', '#3B8155'],
      ['#E5B04C', '#B07F22'],
      ['#9A82C9', '#6A529B'],
      ['#D96C8A', '#A8415F'],
      ['#5FB8B2', '#34847F'],
    ])
    // A form that goods does not have gives undefined, which picture hands on as no picture.
    return goods[form] && paint([ground('#F7F9FB', '#E6ECF1'), ...goods[form](colour, second)], 200)
  }
  if (kind === 'news') {
    // "news/2" takes the third pair of lands and the fourth sky. Both tables have four entries, so
    // the pictures repeat after four numbers; a name that is not a number counts as 0.
    const number = Number(name) || 0
    const [far, near] = lands[number % lands.length]
    return paint(hills(178, skies[(number + 1) % skies.length], far, near, '#F7C873'), 270, 480)
  }
  if (kind !== 'company') return undefined
  return name === 'khuree' ? paint(logo('#7A3E9D', '#F2C14E'), 240) : paint(logo('#1F6F5C', '#F2A93B'), 240)
}

const drawn = new Map<string, Buffer>()

export const picture = (path: string) => {
  // A path of another form leaves kind undefined. The pattern wants exactly one folder below
  // pictures, and names of letters, digits, underscores and hyphens.
  const [, kind, name] = /^pictures\/(\w+)\/([\w-]+)\.png$/.exec(path) ?? []
  if (!kind) return undefined
  const made = drawn.get(path) ?? draw(kind, name)
  // At most 500 pictures are kept. Later ones are still returned but drawn anew each time, and
  // paths without a picture take up no room.
  if (made && drawn.size < 500) drawn.set(path, made)
  return made
}
