// A map of the sample company's town, drawn from a few lines: what a map service on the internet would send.
type Point = [latitude: number, longitude: number]
interface Look {
  ground: string
  water: string
  green: string
  road: string
  street: string
  house: string
  text: string
}

/**
 * The keys are also the words that a tile path may carry; `traffic` is not among them because
 * `tile` draws it apart.
 */
const looks: Record<string, Look> = {
  standard: {
    ground: '#F1F0EA',
    water: '#A9D3E8',
    green: '#CFE5C0',
    road: '#F7CF7A',
    street: '#FFFFFF',
    house: '#E0DCD2',
    text: '#52606D',
  },
  satellite: {
    ground: '#6E7558',
    water: '#2F4F5E',
    green: '#4C6340',
    road: '#B9B7A8',
    street: '#90917B',
    house: '#A59C8B',
    text: '#FFFFFF',
  },
  terrain: {
    ground: '#E6EBD3',
    water: '#A9D3E8',
    green: '#B9D3A0',
    road: '#E8C98A',
    street: '#F7F8EF',
    house: '#DAD9C6',
    text: '#55604A',
  },
}

const river: Point[] = [
  ...([
    [47.912, 107.16],
    [47.905, 107.1],
    [47.9, 107.05],
    [47.897, 107.0],
    [47.893, 106.95],
  ] as Point[]),
  ...([
    [47.889, 106.92],
    [47.892, 106.88],
    [47.888, 106.84],
    [47.893, 106.8],
    [47.886, 106.75],
  ] as Point[]),
  ...([
    [47.88, 106.7],
    [47.87, 106.62],
  ] as Point[]),
]
const stream: Point[] = [
  [47.99, 106.935],
  [47.96, 106.925],
  [47.935, 106.928],
  [47.918, 106.932],
  [47.893, 106.93],
]
/**
 * The order counts: `tile` gives each road its traffic colour by its place here, so a road added
 * or moved needs the same change in `colours`.
 */
const roads: Point[][] = [
  [
    [47.918, 106.72],
    [47.9155, 106.8],
    [47.9145, 106.89],
    [47.9158, 106.917],
    [47.915, 106.95],
    [47.92, 107.08],
  ],
  [
    [47.9155, 106.9165],
    [47.905, 106.912],
    [47.897, 106.905],
    [47.889, 106.895],
    [47.86, 106.82],
    [47.845, 106.77],
  ],
  [
    ...([
      [47.9225, 106.885],
      [47.9285, 106.9],
      [47.9305, 106.92],
      [47.926, 106.94],
      [47.9185, 106.945],
    ] as Point[]),
    ...([
      [47.911, 106.94],
      [47.909, 106.92],
      [47.909, 106.9],
      [47.9145, 106.887],
      [47.9225, 106.885],
    ] as Point[]),
  ],
  [
    [47.9305, 106.92],
    [47.95, 106.915],
    [47.98, 106.9],
  ],
  [
    [47.905, 106.76],
    [47.9075, 106.87],
    [47.9085, 106.92],
    [47.909, 106.98],
    [47.903, 107.06],
  ],
]
const greens: Point[][] = [
  [
    [47.909, 106.936],
    [47.909, 106.956],
    [47.9, 106.958],
    [47.9, 106.937],
  ],
  [
    [47.875, 106.6],
    [47.878, 106.8],
    [47.876, 106.95],
    [47.884, 107.2],
    [47.7, 107.2],
    [47.7, 106.6],
  ],
  [
    [47.99, 106.7],
    [47.96, 106.8],
    [47.98, 106.9],
    [48.1, 106.9],
    [48.1, 106.7],
  ],
]
/** From which zoom to which a name is read. */
const names: [name: string, ...Point, from: number, to: number, size: number][] = [
  ['Улаанбаатар', 47.918, 106.917, 5, 12, 18],
  ['Баянгол', 47.913, 106.86, 12, 15, 14],
  ['Сүхбаатар', 47.94, 106.925, 12, 15, 14],
  ['Чингэлтэй', 47.943, 106.89, 12, 15, 14],
  ['Баянзүрх', 47.925, 106.98, 12, 15, 14],
  ['Хан-Уул', 47.88, 106.88, 12, 15, 14],
  ['Сонгинохайрхан', 47.925, 106.8, 12, 15, 14],
  ['Туул гол', 47.89, 106.86, 13, 18, 12],
  ['Төв талбай', 47.9188, 106.9176, 15, 19, 13],
  ['Цэцэрлэгт хүрээлэн', 47.9045, 106.947, 14, 18, 12],
  ['Богдхан уул', 47.85, 106.95, 11, 15, 14],
]
/**
 * Limits in degrees for the grid of streets and houses; rivers, roads and greens run beyond them.
 */
const town = { south: 47.893, north: 47.95, west: 106.78, east: 107.0 }

const size = 256
/**
 * A fraction from 0 up to but not including 1 that looks random but depends on the number alone,
 * so a house cut by a tile's edge comes out the same on both tiles.
 */
const spread = (at: number) => Math.abs(Math.sin(at * 12.9898) * 43758.5453) % 1

/**
 * Builds the SVG from the path alone. Positions are projected to pixels of the whole world map,
 * then shifted by the tile's own corner, so neighbouring tiles fit together. An unknown path gives
 * undefined.
 */
export const tile = (path: string): string | undefined => {
  const [, type, ...numbers] = /^\/tiles\/(\w+)\/(\d+)\/(\d+)\/(\d+)\.svg$/.exec(path) ?? []
  const traffic = type === 'traffic'
  // A path that did not match leaves `type` undefined and ends here too. `Object.hasOwn` keeps
  // inherited names such as `constructor` from passing as a look.
  if (!traffic && !Object.hasOwn(looks, type ?? '')) return undefined
  const [zoom, left, top] = numbers.map(Number)
  // The world's width in pixels: 256 at zoom 0 and 1,048,576 at zoom 12.
  const whole = size * 2 ** zoom
  const x = (longitude: number) => ((longitude + 180) / 360) * whole - left * size
  // Web Mercator: pixels grow southwards while latitude grows northwards, hence the subtraction.
  // `latitudeAt` is the inverse, and the two must change together.
  const y = (latitude: number) => {
    const angle = (latitude * Math.PI) / 180
    return (0.5 - Math.log(Math.tan(Math.PI / 4 + angle / 2)) / (2 * Math.PI)) * whole - top * size
  }
  const longitudeAt = (px: number) => ((px + left * size) / whole) * 360 - 180
  const latitudeAt = (py: number) =>
    (Math.atan(Math.sinh(Math.PI * (1 - (2 * (py + top * size)) / whole))) * 180) / Math.PI
  const points = (line: Point[]) => line.map(([lat, long]) => `${x(long).toFixed(1)},${y(lat).toFixed(1)}`).join(' ')
  const line = (way: Point[], colour: string, width: number) =>
    `<polyline points="${points(way)}" fill="none" stroke="${colour}" stroke-width="${width.toFixed(1)}" stroke-linejoin="round" stroke-linecap="round"/>`
  // Widths grow with the zoom but never fall below `least`. A traffic line of 10 comes to about
  // 0.4 pixels at zoom 12, so it is drawn with 2; the river's 70 comes to about 21.9 at zoom 15.
  const wide = (metres: number, least: number) => Math.max(least, (metres * whole) / 26_800_000)
  const drawn = (parts: string[]) =>
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}">${parts.join('')}</svg>`

  if (traffic) {
    const colours = ['#E5534B', '#F2A93B', '#3BB273', '#3BB273', '#F2A93B']
    // No ground is painted here, so whatever lies under the tile stays visible.
    return drawn(roads.map((road, at) => line(road, colours[at], wide(10, 2))))
  }

  const look = looks[type]
  /** Streets and houses stand on a grid; only the part of it that the tile shows is drawn. */
  const inTown = (step: Point, draw: (lat: number, long: number) => string) => {
    const parts: string[] = []
    // The tile's bottom edge, at pixel `size`, is its southern one, so it gives the lower
    // latitude.
    const from = { lat: Math.max(town.south, latitudeAt(size)), long: Math.max(town.west, longitudeAt(0)) }
    const to = { lat: Math.min(town.north, latitudeAt(0)), long: Math.min(town.east, longitudeAt(size)) }
    // Grid lines are whole multiples of the step, not counted from the tile's edge, so all tiles
    // share one grid. Rounding down includes a cell that begins before the edge: 47.893 / 0.0036
    // is about 13303.6, so drawing starts at 13303, which is 47.8908.
    for (let lat = Math.floor(from.lat / step[0]); lat * step[0] < to.lat; lat++)
      for (let long = Math.floor(from.long / step[1]); long * step[1] < to.long; long++)
        parts.push(draw(lat * step[0], long * step[1]))
    return parts.join('')
  }
  const block: Point = [0.0036, 0.0054]
  // A block is about 31 pixels wide at zoom 13 and half that at 12, where the streets are left
  // out. Each cell draws its southern and western side; its neighbours supply the other two.
  const streets =
    zoom < 13
      ? ''
      : inTown(block, (lat, long) =>
          [
            [
              [lat, long],
              [lat, long + block[1]],
            ] as Point[],
            [
              [lat, long],
              [lat + block[0], long],
            ] as Point[],
          ]
            .map((way) => line(way, look.street, wide(7, 1.2)))
            .join(''),
        )
  const plot: Point = [0.0009, 0.00135]
  const houses =
    zoom < 15
      ? ''
      : inTown(plot, (lat, long) => {
          const chance = spread(lat * 7919 + long * 104729)
          // Plots below 0.25 stay empty. The width reuses the same number, so it lies between
          // 0.525 and 0.75 of the plot; with the margin of 0.15 a house ends within its own plot.
          if (chance < 0.25) return ''
          const [width, height] = [plot[1] * (0.45 + chance * 0.3), plot[0] * (0.35 + spread(chance * 91) * 0.35)]
          // The north-western corner, because an SVG rectangle is placed by its top left. The
          // height is then measured southwards from it.
          const corner: Point = [lat + plot[0] * 0.8, long + plot[1] * 0.15]
          return `<rect x="${x(corner[1]).toFixed(1)}" y="${y(corner[0]).toFixed(1)}" width="${((width / 360) * whole).toFixed(1)}" height="${(y(corner[0] - height) - y(corner[0])).toFixed(1)}" fill="${look.house}"/>`
        })
  const texts = names
    .filter(([, , , from, to]) => zoom >= from && zoom <= to)
    .map(
      ([name, lat, long, , , high]) =>
        `<text x="${x(long).toFixed(1)}" y="${y(lat).toFixed(1)}" text-anchor="middle" font-family="sans-serif" font-size="${high}" font-weight="600" fill="${look.text}" stroke="${look.ground}" stroke-width="3" paint-order="stroke">${name}</text>`,
    )
  // Later parts cover earlier ones: streets hide the edges of houses, roads cross over the water,
  // and names stay readable on top.
  return drawn([
    `<rect width="${size}" height="${size}" fill="${look.ground}"/>`,
    ...greens.map((area) => `<polygon points="${points(area)}" fill="${look.green}"/>`),
    houses,
    streets,
    line(stream, look.water, wide(14, 1)),
    line(river, look.water, wide(70, 2)),
    ...roads.map((road) => line(road, look.road, wide(18, 1.5))),
    ...texts,
  ])
}
