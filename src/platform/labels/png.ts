import { unzlibSync } from 'fflate'

/** How light each point is, from 0 for black to 255 for white, line by line. */
export interface GreyPicture {
  width: number
  height: number
  light: Uint8Array
}

const signature = [137, 80, 78, 71, 13, 10, 26, 10]
/** Samples of a point by the file's colour type: grey, colour, palette, grey and colour with transparency. */
const samples: Record<number, number> = { 0: 1, 2: 3, 3: 1, 4: 2, 6: 4 }

const nearest = (left: number, above: number, corner: number) => {
  // Most of a bill is paper.
  if (above === corner) return left
  if (left === corner) return above
  const a = Math.abs(above - corner)
  const b = Math.abs(left - corner)
  const c = Math.abs(left + above - corner - corner)
  return a <= b && a <= c ? left : b <= c ? above : corner
}

/** Lines are stored as differences to what stands beside and above. */
const restoreLines = (data: Uint8Array, height: number, length: number, step: number) => {
  const lines = new Uint8Array(height * length)
  for (let y = 0; y < height; y++) {
    const kind = data[y * (length + 1)]
    const from = y * (length + 1) + 1
    const to = y * length
    for (let x = 0; x < length; x++) {
      const left = x >= step ? lines[to + x - step] : 0
      const above = y ? lines[to + x - length] : 0
      const corner = y && x >= step ? lines[to + x - length - step] : 0
      let guess = 0
      if (kind === 1) guess = left
      else if (kind === 2) guess = above
      else if (kind === 3) guess = (left + above) >> 1
      else if (kind === 4) guess = nearest(left, above, corner)
      lines[to + x] = data[from + x] + guess
    }
  }
  return lines
}

const lightOf = (red: number, green: number, blue: number) => 0.299 * red + 0.587 * green + 0.114 * blue

/** Reads a PNG file as a picture without colours, on white paper. */
export const readPng = (file: Uint8Array): GreyPicture => {
  if (signature.some((byte, at) => file[at] !== byte)) throw new Error('This is no PNG picture')
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength)
  const parts: Uint8Array[] = []
  let colours = new Uint8Array()
  let clearness = new Uint8Array()
  for (let at = 8; at + 12 <= file.length; ) {
    const length = view.getUint32(at)
    const body = file.slice(at + 8, at + 8 + length)
    const name = String.fromCharCode(...file.subarray(at + 4, at + 8))
    if (name === 'IDAT') parts.push(body)
    else if (name === 'PLTE') colours = body
    else if (name === 'tRNS') clearness = body
    at += length + 12
  }
  const [width, height] = [view.getUint32(16), view.getUint32(20)]
  const [depth, type, , , interlaced] = file.subarray(24, 29)
  if (!samples[type] || interlaced || width * height > 40e6) throw new Error('This picture cannot be printed')

  const packed = new Uint8Array(parts.reduce((size, part) => size + part.length, 0))
  let end = 0
  for (const part of parts) {
    packed.set(part, end)
    end += part.length
  }
  const count = samples[type]
  const length = Math.ceil((width * count * depth) / 8)
  const lines = restoreLines(unzlibSync(packed), height, length, Math.max(1, (count * depth) >> 3))

  /** The bytes of a sample. Smaller ones are a point of their own, several in a byte. */
  const size = depth >> 3
  const most = type === 3 ? 1 : 255 / (2 ** Math.min(8, depth) - 1)
  const smallSample = (y: number, bit: number) =>
    ((lines[y * length + (bit >> 3)] >> (8 - depth - (bit & 7))) & (2 ** depth - 1)) * most
  const light = new Uint8Array(width * height)
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const at = y * length + x * count * size
      const first = size ? lines[at] : smallSample(y, x * depth)
      let value = first
      let cover = 255
      if (type === 3) {
        value = lightOf(colours[first * 3], colours[first * 3 + 1], colours[first * 3 + 2])
        cover = clearness[first] ?? 255
      } else if (count >= 3) value = lightOf(first, lines[at + size], lines[at + 2 * size])
      if (type >= 4) cover = lines[at + (count - 1) * size]
      light[y * width + x] = 255 - ((255 - value) * cover) / 255
    }
  }
  return { width, height, light }
}
