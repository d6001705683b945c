import { agreeWithBasket } from '@/core/basket'
import { isEmpty, readPath, writePath } from '@/core/values'
import { rowsOf, withRows } from '../rowGroup'
import type { FormSession } from '../session'

/** The basket follows an order that was made from it, whatever has changed the order's rows. */
export const followBasket = (form: FormSession) => {
  const { basketOrder } = form.now
  if (!basketOrder) return
  const { path } = basketOrder
  const rows = rowsOf(readPath(form.data, path))
  const next = agreeWithBasket(rows, basketOrder)
  if (next !== rows) writePath(form.data, path, withRows(readPath(form.data, path), next))
  // What is in the basket is not lost with the form.
  if (next.every(({ id }) => !isEmpty(id))) form.noteLoadedPart(path, readPath(form.data, path))
}
