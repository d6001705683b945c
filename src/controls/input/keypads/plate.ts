/** What was entered of a plate: digits before letters, nothing where nothing was entered. */
export interface Plate {
  digits: string[]
  letters: string[]
}

const filled = (text: string[], count: number) => Array.from({ length: count }, (_, at) => text[at] ?? '')

export const readPlate = (value: unknown, digits: number, letters: number): Plate => {
  const [, numbers = '', names = ''] = /^(\d*)(.*)$/s.exec(String(value ?? '').replace(/\s/g, '')) ?? []
  return { digits: filled([...numbers], digits), letters: filled([...names], letters) }
}

export const plateText = ({ digits, letters }: Plate) => [...digits, ...letters].join('')

/**
 * The plate, and the digit box that comes next, after box `at` has another text. One more sign takes the place of the digit
 * that stood there, and a whole plate that is pasted that of all. `from`: the box that is meant.
 */
export const typeInBoxes = (plate: Plate, at: number, from: number, text: string): [plate: Plate, next: number] => {
  const { digits, letters } = plate
  if (!text) return [{ letters, digits: digits.with(at, '') }, at - 1]
  const [whole] = new RegExp(`\\d{${digits.length}}\\D*$`).exec(text) ?? []
  const first = whole ? 0 : from
  const added = whole ?? (text.length === 2 ? text.replace(digits[at], '') : text)
  const typed = readPlate(added.replace(/[^\d\p{L}]/gu, '').toUpperCase(), digits.length - first, letters.length)
  const count = typed.digits.filter(Boolean).length
  if (!count) return [plate, at]
  return [
    {
      letters: whole && typed.letters[0] ? typed.letters : letters,
      digits: digits.map((digit, box) => typed.digits[box - first] || digit),
    },
    first + count,
  ]
}

/** The letters, and the place of the next one, after a key of the letter keyboard. */
export const typeLetter = (letters: string[], at: number, key: string): [letters: string[], at: number] => {
  if (key === 'back') {
    const last = letters.findLastIndex((letter) => letter !== '')
    return [letters.with(Math.max(0, last), ''), Math.max(0, last)]
  }
  return at < letters.length ? [letters.with(at, key), at + 1] : [letters, at]
}
