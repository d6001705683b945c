/** Rounds as people do on paper: 1.005 to 1.01, although its binary value lies a little below. */
const rounded = (amount: number, decimals: number): string => {
  const shifted = Math.round(Number(`${amount}e${decimals}`))
  return Number.isNaN(shifted) ? amount.toFixed(decimals) : Number(`${shifted}e-${decimals}`).toFixed(decimals)
}

export const grouped = (digits: string, separator = ',') => digits.replace(/\B(?=(\d{3})+$)/g, separator)

export const formatMoney = (amount: unknown, decimals: number | string = 2, point = '.', separator = ','): string => {
  const count = Number.isNaN(Number(decimals)) ? 2 : Math.abs(Number(decimals))
  const value = Number(amount) || 0
  const [digits, rest] = rounded(Math.abs(value), count).split('.')
  return `${value < 0 ? '-' : ''}${grouped(digits, separator)}${rest ? point + rest : ''}`
}
