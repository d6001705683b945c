import { grouped } from '@/core/display'

/** As many characters as the box shows. */
const room = 14

/** The whole amount that a field holds, as digits alone. */
export const digitsOf = (value: unknown) => {
  const whole = Math.trunc(Math.abs(Number(String(value ?? '').replaceAll(',', ''))))
  return String(value ?? '') === '' || !Number.isSafeInteger(whole) ? '' : String(whole)
}

/** The digits after a key: "7", "000" or "<". */
export const pressKey = (digits: string, key: string) => {
  const next = key === '<' ? digits.slice(0, -1) : digits + key
  const whole = next.replace(/^0+(?=\d)/, '') || '0'
  return grouped(whole).length > room ? digits : whole
}
