import { crc32, deflateSync } from 'node:zlib'
import encode from 'qr'
import { Refusal } from '../protocol/answers.ts'
import type { Commands } from './call.ts'

/** Five rows of three points, the uppermost first. */
const digits: Record<string, string> = {
  0: '111101101101111',
  1: '010110010010111',
  2: '111001111100111',
  3: '111001111001111',
  4: '101101111001001',
  5: '111100111001111',
  6: '111100111101111',
  7: '111001001001001',
  8: '111101111101111',
  9: '111101111001111',
  '.': '000000000000010',
}

const width = 384
const scale = 6

type Points = boolean[][]

const written = (text: string): Points =>
  [0, 1, 2, 3, 4].map((row) =>
    [...text].flatMap((letter) => {
      const points = digits[letter] ?? '0'.repeat(15)
      return [...points.slice(3 * row, 3 * row + 3), '0'].map((point) => point === '1')
    }),
  )

const chunk = (name: string, data: Buffer) => {
  const body = Buffer.concat([Buffer.from(name), data])
  const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  check.writeUInt32BE(crc32(body))
  return Buffer.concat([length, body, check])
}

/** The blocks one below the other in the middle of a strip of paper, as a PNG of grey points. */
const paper = (blocks: Points[]): string => {
  const space = Array.from({ length: 4 * scale }, () => Buffer.alloc(width + 1, 255))
  const below = blocks.flatMap((block) => {
    const left = Math.floor((width - block[0].length * scale) / 2)
    const drawn = block.flatMap((points) => {
      const line = Buffer.alloc(width + 1, 255)
      points.forEach((on, at) => {
        if (on) line.fill(0, 1 + left + at * scale, 1 + left + (at + 1) * scale)
      })
      return Array.from({ length: scale }, () => line)
    })
    return [...drawn, ...space]
  })
  const lines = [...space, ...below]
  // The first byte of each line says that its points stand for themselves.
  for (const line of lines) line[0] = 0
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width)
  head.writeUInt32BE(lines.length, 4)
  head[8] = 8
  const start = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10])
  const parts = [chunk('IHDR', head), chunk('IDAT', deflateSync(Buffer.concat(lines))), chunk('IEND', Buffer.alloc(0))]
  return Buffer.concat([start, ...parts]).toString('base64')
}

export const billCommands: Commands = {
  /** The receipt of a payment: the invoice's number, what has been paid, and both as a code. */
  getReportTemplate: {
    for: 'user',
    run: ({ store, parameters }) => {
      const id = String(parameters.parameter?.dataRow?.[0]?.id ?? '')
      const [invoice] = store.all('SELECT * FROM invoice WHERE id = ?', id)
      if (!invoice) throw new Refusal('Баримт олдсонгүй')
      const [number, paid] = [invoice.invoicenumber, invoice.paid].map(String)
      return {
        result: paper([written(number.replace(/\D/g, '')), encode(`${number} ${paid}`, 'raw'), written(paid)]),
      }
    },
  },
}
