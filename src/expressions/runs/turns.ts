import type { Dict } from '@/core/types'

const latest = new WeakMap<object, WeakMap<object, symbol>>()

/**
 * A handler begins, for a row or for the whole form. Tells later whether it has begun anew since: what the earlier run
 * still brings, such as the price for a customer who is no longer chosen, must not be written over what the later one finds.
 */
export const beginTurn = (handler: object, whose: Dict) => {
  const turn = Symbol()
  const turns = latest.get(handler) ?? new WeakMap()
  latest.set(handler, turns.set(whose, turn))
  return () => turns.get(whose) !== turn
}
