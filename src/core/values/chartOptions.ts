import type { Dict } from '../types'

const steps: [number, string][] = [
  [1e12, 't '],
  [1e9, 'b '],
  [1e6, 'm '],
  [1e3, 'k '],
]

export const shortNumber = (value: any) => {
  const step = steps.find(([from]) => value >= from)
  return step ? Math.floor(value / step[0]) + step[1] : value
}

/** Along an axis, 1.2 and 1.8 billion are two places: whole numbers would give them one name. */
export const shortMark = (value: any) => {
  const step = steps.find(([from]) => value >= from)
  return step ? Number((value / step[0]).toPrecision(12)) + step[1] : value
}

/** Chart options arrive as JSON, which cannot hold functions: "{digital}" stands for a formatter of large numbers. */
export const clearOptions = <Options>(options: Options): Options => {
  if (typeof options !== 'object' || options === null) return options
  for (const [key, value] of Object.entries(options)) {
    if (value === '{digital}') (options as Dict)[key.replace('_main', '')] = shortNumber
    else clearOptions(value)
  }
  return options
}
