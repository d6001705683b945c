import { agreeWithBasket } from '@/core/basket'
import type { FieldMeta } from '@/core/types'
import { isEmpty, readPath, writePath } from '@/core/values'
import { groupPath, rowsOf, withRows } from '../rowGroup'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'

/** The group is an order that was made from the basket. */
export const isFromBasket = (form: FormSession, group: FieldMeta) => form.now.basketOrder?.path === groupPath(group)

/** Of such a row there is none any more: it is not ordered. */
export const isCountedOut = (form: FormSession, group: FieldMeta, { checkType }: DetailRow) =>
  checkType === false && isFromBasket(form, group)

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
