import type { GreyPicture } from './png'

/** How printers write that a digit comes so many times: "g" to "z" for twenties, "G" to "Y" for ones. */
const times = (count: number): string => {
  if (count > 419) return times(400) + times(count - 400)
  const twenties = Math.floor(count / 20)
  const ones = count % 20
  return (twenties ? String.fromCharCode(102 + twenties) : '') + (ones ? String.fromCharCode(70 + ones) : '')
}

const shortened = (digits: string) =>
  digits.replace(/(?<!0)0+$/, ',').replace(/([0-9A-F])\1{2,}/g, (run, digit: string) => times(run.length) + digit)

/** A picture as the commands of a label printer: every point that is darker than the middle is printed. */
export const labelOf = ({ width, height, light }: GreyPicture): string => {
  const digits = Math.ceil(width / 8) * 2
  let before = ''
  const lines = Array.from({ length: height }, (_, y) => {
    let line = ''
    for (let place = 0; place < digits; place++) {
      let four = 0
      for (let bit = 0; bit < 4; bit++) {
        const x = place * 4 + bit
        if (x < width && light[y * width + x] < 128) four |= 8 >> bit
      }
      line += four.toString(16).toUpperCase()
    }
    const isSame = line === before
    before = line
    return isSame ? ':' : shortened(line)
  })
  const bytes = (digits / 2) * height
  return `^XA^PW${width}^LL${height}^LH0,0^FO0,0^GFA,${bytes},${bytes},${digits / 2},${lines.join('')}^FS^PQ1^XZ`
}
