/**
 * Tenths are not exact for a computer: 0.1 and 0.2 make 0.30000000000000004, where 0.3 is meant. A number that has as many
 * digits of its own keeps them.
 */
export const asMeant = (value: number): number => {
  // In sums so large, nothing behind the cents is exact.
  if (Math.abs(value) >= 4e11) return Number(value.toFixed(2))
  const short = Number(value.toPrecision(15))
  return String(short).length < String(value).length - 2 ? short : value
}

/** Servers write ten million as 1.0E7. Other texts stay as they are. */
export const inDigits = (text: string): string =>
  /^\s*[+-]?\d+(\.\d+)?e\+?\d+\s*$/i.test(text) ? String(Number(text)) : text
