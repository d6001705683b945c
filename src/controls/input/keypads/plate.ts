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

/** The letters, and the place of the next one, after a key of the letter keyboard. */
export const typeLetter = (letters: string[], at: number, key: string): [letters: string[], at: number] => {
  if (key === 'back') {
    const last = letters.findLastIndex((letter) => letter !== '')
    return [letters.with(Math.max(0, last), ''), Math.max(0, last)]
  }
  return at < letters.length ? [letters.with(at, key), at + 1] : [letters, at]
}
