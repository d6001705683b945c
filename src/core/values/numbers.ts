/** Tenths are not exact for a computer: 0.1 and 0.2 make 0.30000000000000004, where 0.3 is meant. */
export const asMeant = (value: number): number => (Number.isInteger(value) ? value : Number(value.toPrecision(15)))
