import { agreeWithBasket } from '@/core/basket'
import { readPath, writePath } from '@/core/values'
import { rowsOf, withRows } from '../rowGroup'
import type { FormSession } from '../session'

/** The basket follows an order that was made from it, whatever has changed the order's rows. */
export const followBasket = ({ now, data }: FormSession) => {
  const { basketOrder } = now
  if (!basketOrder) return
  const group = readPath(data, basketOrder.path)
  const rows = rowsOf(group)
  const next = agreeWithBasket(rows, basketOrder)
  if (next !== rows) writePath(data, basketOrder.path, withRows(group, next))
}
