import encode from 'qr'
import { paint } from '../pictures/paint.ts'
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

type Points = boolean[][]

const written = (text: string): Points =>
  [0, 1, 2, 3, 4].map((row) =>
    [...text].flatMap((letter) => {
      const points = digits[letter] ?? '0'.repeat(15)
      return [...points.slice(3 * row, 3 * row + 3), '0'].map((point) => point === '1')
    }),
  )

const columns = 64
const empty: Points = Array.from({ length: 4 }, () => [])

/** The blocks one below the other in the middle of a strip of paper. */
const paper = (blocks: Points[]): string => {
  const rows = [
    ...empty,
    ...blocks.flatMap((block) => {
      const margin = Array<boolean>(Math.floor((columns - block[0].length) / 2)).fill(false)
      return [...block.map((row) => [...margin, ...row]), ...empty]
    }),
  ]
  // Pictures are 100 units high.
  const size = 100 / rows.length
  const isBlack = (x: number, y: number) => rows[Math.floor(y / size)]?.[Math.floor(x / size)]
  const layers = [
    { shape: () => -1, fill: '#ffffff' },
    { shape: (x: number, y: number) => (isBlack(x, y) ? -size : size), fill: '#000000' },
  ]
  return paint(layers, rows.length * 6, columns * 6).toString('base64')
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
