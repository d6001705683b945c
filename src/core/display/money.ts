/** Rounds as people do on paper: 1.005 to 1.01, although its binary value lies a little below. */
const rounded = (amount: number, decimals: number): string => {
  const shifted = Math.round(Number(`${amount}e${decimals}`))
  return Number.isNaN(shifted) ? amount.toFixed(decimals) : Number(`${shifted}e-${decimals}`).toFixed(decimals)
}

/** "1234567" as "1,234,567"; other texts, as very large numbers are written in, stay as they are. */
export const grouped = (digits: string, separator = ','): string => {
  const first = digits.length % 3 || 3
  return /\D/.test(digits)
    ? digits
    : digits.slice(0, first) + digits.slice(first).replace(/\d{3}/g, (three) => separator + three)
}

export const formatMoney = (amount: unknown, decimals: number | string = 2, point = '.', separator = ','): string => {
  const count = Number.isNaN(Number(decimals)) ? 2 : Math.abs(Number(decimals))
  const value = Number(amount) || 0
  const text = rounded(Math.abs(value), count)
  const [digits, rest] = text.split('.')
  const isBelow = value < 0 && Number(text) !== 0
  return `${isBelow ? '-' : ''}${grouped(digits, separator)}${rest ? point + rest : ''}`
}
