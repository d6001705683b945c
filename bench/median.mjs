/**
 * Sorts a copy; an even count gives the upper middle.
 */
export const median = (values) => [...values].sort((one, other) => one - other)[Math.floor(values.length / 2)]
