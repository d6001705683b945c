import type { Dict } from '../types'
import { isRowKey } from '../values'

const isPlain = (value: unknown) => value !== null && typeof value !== 'object'

/**
 * Lists of rows, fields, buttons or menus can have holes: a null in the place of one. Takes these out, in the answer itself.
 * Among numbers and texts a null says something.
 */
export const closeHoles = (holder: Dict | unknown[]): void => {
  if (Array.isArray(holder)) {
    if (holder.includes(null) && !holder.some(isPlain)) {
      let count = 0
      for (const item of holder) if (item !== null) holder[count++] = item
      holder.length = count
    }
    for (const item of holder) if (item !== null && typeof item === 'object') closeHoles(item as Dict)
    return
  }
  for (const key in holder) {
    const value = holder[key]
    if (value === null) {
      if (isRowKey(key)) delete holder[key]
    } else if (typeof value === 'object') closeHoles(value)
  }
}
