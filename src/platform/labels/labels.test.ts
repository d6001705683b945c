import { crc32, deflateSync } from 'node:zlib'
import { readPng } from './png'
import { labelOf } from './zpl'

const chunk = (name: string, data: Buffer) => {
  const body = Buffer.concat([Buffer.from(name, 'latin1'), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length, 0)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}
const png = (width: number, height: number, depth: number, type: number, lines: number[][], palette?: number[]) => {
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width, 0)
  head.writeUInt32BE(height, 4)
  head.set([depth, type], 8)
  return new Uint8Array(
    Buffer.concat([
      Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
      chunk('IHDR', head),
      ...(palette ? [chunk('PLTE', Buffer.from(palette))] : []),
      chunk('IDAT', deflateSync(Buffer.from(lines.flat()))),
      chunk('IEND', Buffer.alloc(0)),
    ]),
  )
}

test.each<[string, Uint8Array, number[]]>([
  ['one bit a point', png(4, 1, 1, 0, [[0, 0b01010000]]), [0, 255, 0, 255]],
  ['colours of a palette', png(2, 1, 8, 3, [[0, 1, 0]], [0, 0, 0, 255, 255, 255]), [255, 0]],
  ['lines stored as differences', png(2, 2, 8, 0, [[1, 10, 5], [2, 1, 1]]), [10, 15, 11, 16]], // biome-ignore format: a row
  ['lines stored as differences to what is nearest', png(2, 2, 8, 0, [[4, 10, 5], [4, 1, 1]]), [10, 15, 11, 16]], // biome-ignore format: a row
  ['lines stored as differences to the middle', png(2, 2, 8, 0, [[3, 10, 5], [3, 1, 1]]), [10, 10, 6, 9]], // biome-ignore format: a row
  ['colours', png(2, 1, 8, 2, [[0, 255, 0, 0, 0, 0, 255]]), [76, 29]],
  ['two bytes a sample', png(2, 1, 16, 0, [[0, 128, 7, 9, 1]]), [128, 9]],
  ['clear points as white paper', png(2, 1, 8, 6, [[0, 0, 0, 0, 0, 0, 0, 0, 255]]), [255, 0]],
])('a picture is read: %s', (_, file, light) => expect([...readPng(file).light]).toEqual(light))

test('what is no picture is refused', () => expect(() => readPng(new Uint8Array(50))).toThrow())

test('dark points are printed; equal lines and runs are written short', () => {
  const row = [...Array(16).fill(0), ...Array(8).fill(255)]
  const light = Uint8Array.from([...row, ...row, ...Array(24).fill(255)])
  expect(labelOf({ width: 24, height: 3, light })).toBe('^XA^PW24^LL3^LH0,0^FO0,0^GFA,9,9,3,JF,:,^FS^PQ1^XZ')
})
