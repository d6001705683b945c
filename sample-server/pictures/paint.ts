/*
 * Turns layers of shapes into PNG bytes without an image library. A shape is a function giving the
 * signed distance of a point, so shapes combine freely, and `paint` samples each one at the centre
 * of a pixel. The distance becomes the pixel's coverage, which softens edges, and the finished
 * rows go through `chunk` into the file.
 */
import { crc32, deflateSync } from 'node:zlib'

/** A colour, or the colours of the top and the bottom. */
export type Fill = string | [top: string, bottom: string]

/** How far a point lies outside a shape; negative inside. Pictures are 100 units high. */
type Shape = (x: number, y: number) => number
export interface Layer {
  shape: Shape
  fill: Fill
  alpha?: number
}

export const circle =
  (cx: number, cy: number, r: number): Shape =>
  (x, y) =>
    Math.hypot(x - cx, y - cy) - r

export const ellipse =
  (cx: number, cy: number, rx: number, ry: number): Shape =>
  (x, y) => {
    // `away` is 1 on the edge; dividing by the slope turns it into an approximate distance. With
    // radii 20 and 10, a point 30 to the right has `away` 1.5 and `slope` 0.075, which gives 10.
    // The centre has no slope, hence the fallback.
    const away = Math.hypot((x - cx) / rx, (y - cy) / ry)
    const slope = Math.hypot((x - cx) / (rx * rx), (y - cy) / (ry * ry))
    return slope ? (away * (away - 1)) / slope : -Math.min(rx, ry)
  }

export const box =
  (left: number, top: number, width: number, height: number, radius = 0): Shape =>
  (x, y) => {
    const dx = Math.abs(x - left - width / 2) - width / 2 + radius
    const dy = Math.abs(y - top - height / 2) - height / 2 + radius
    return Math.hypot(Math.max(dx, 0), Math.max(dy, 0)) + Math.min(Math.max(dx, dy), 0) - radius
  }

export const polygon =
  (...points: [number, number][]): Shape =>
  (x, y) => {
    let nearest = Number.POSITIVE_INFINITY
    let inside = false
    points.forEach(([ax, ay], place) => {
      const [bx, by] = points[(place + 1) % points.length]
      const [ex, ey] = [bx - ax, by - ay]
      const along = Math.max(0, Math.min(1, ((x - ax) * ex + (y - ay) * ey) / (ex * ex + ey * ey)))
      nearest = Math.min(nearest, Math.hypot(x - ax - ex * along, y - ay - ey * along))
      // Each edge crossed to the right of the point flips `inside`. A horizontal edge fails the
      // first test, so `by - ay` is never zero in the division.
      if (ay > y !== by > y && x < ((bx - ax) * (y - ay)) / (by - ay) + ax) inside = !inside
    })
    return inside ? -nearest : nearest
  }

export const both =
  (a: Shape, b: Shape): Shape =>
  (x, y) =>
    Math.max(a(x, y), b(x, y))

const channels = (hex: string) => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16))

const chunk = (name: string, data: Buffer) => {
  const body = Buffer.concat([Buffer.from(name, 'latin1'), data])
  const frame = Buffer.alloc(8)
  // The length counts the data alone, while the checksum also covers the name.
  frame.writeUInt32BE(data.length, 0)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

/** The layers, painted over each other, as a PNG file. */
export const paint = (layers: Layer[], height: number, width = height): Buffer => {
  const scale = 100 / height
  const colours = layers.map(({ fill }) => (typeof fill === 'string' ? [fill, fill] : fill).map(channels))
  const rows = Buffer.alloc(height * (width * 4 + 1))
  for (let row = 0; row < height; row++) {
    const y = (row + 0.5) * scale
    for (let column = 0; column < width; column++) {
      const x = (column + 0.5) * scale
      const pixel = [0, 0, 0, 0]
      layers.forEach(({ shape, alpha = 1 }, place) => {
        // A point on the edge is half covered. At height 50 a pixel is 2 units, so a distance of 1
        // outside gives 0 and 1 inside gives 1.
        const cover = Math.max(0, Math.min(1, 0.5 - shape(x, y) / scale)) * alpha
        if (!cover) return
        const [top, bottom] = colours[place]
        const below = pixel[3] * (1 - cover)
        // Zero cover has returned already; otherwise an empty pixel would divide zero by zero
        // below.
        const sum = cover + below
        for (let at = 0; at < 3; at++) {
          const colour = top[at] + ((bottom[at] - top[at]) * y) / 100
          pixel[at] = (colour * cover + pixel[at] * below) / sum
        }
        pixel[3] = sum
      })
      // The extra byte before each row is the PNG filter type, left at 0 for no filter.
      const at = row * (width * 4 + 1) + 1 + column * 4
      for (let part = 0; part < 3; part++) rows[at + part] = Math.round(pixel[part])
      rows[at + 3] = Math.round(pixel[3] * 255)
    }
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  header.set([8, 6], 8)
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  return Buffer.concat([
    signature,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}
