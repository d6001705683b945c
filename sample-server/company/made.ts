/** A generator that gives the same records every time. */
export const maker = (seed: number) => {
  const next = () => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
  const upTo = (count: number) => Math.floor(next() * count)
  const one = <Item>(items: readonly Item[]) => items[upTo(items.length)]
  const digits = (count: number) => Array.from({ length: count }, () => upTo(10)).join('')
  return {
    upTo,
    one,
    digits,
    between: (from: number, to: number) => from + upTo(to - from + 1),
    phone: () => `${one(['99', '88', '95', '94', '80', '86', '91', '96'])}${digits(6)}`,
  }
}

const two = (value: number) => String(value).padStart(2, '0')

/** A day that many days from today, so that the company always looks alive. */
export const day = (shift = 0) => {
  const date = new Date()
  date.setDate(date.getDate() + shift)
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
}

export const now = () => {
  const date = new Date()
  return `${day()} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
}
