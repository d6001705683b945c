import { endTyping } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { ChangeEventInput, runChange } from '../change'
import { rowsChanged } from '../handlers'
import type { Work } from '../running'
import type { FormSession } from '../session'
import { clearLayers, closeLayer, editedRow, editedRows, editRows, type OfferedRows, offeredRows } from './layers'
import { refOf } from './openGroups'
import { giveUpRow } from './rowEditor'

/** What the rows that were picked call for when their list is closed. */
const afterPicking = (form: FormSession, offer: OfferedRows): Work => {
  const { group, hasPicked } = offer
  return async () => {
    await runChange(form, group, refOf(form, group))
    if (hasPicked || form.now.isUseBasket) await rowsChanged(form)
  }
}

/** Back from the screen for rows. Picked rows are in their group already; a row that was not saved is given up. */
export const leaveAddRows = async (form: FormSession, group: FieldMeta): Promise<void> => {
  endTyping()
  const offer = offeredRows(form)
  if (!offer) {
    const { group: own = group } = editedRow(form) ?? {}
    await giveUpRow(form)
    return ChangeEventInput(form, own, refOf(form, own))
  }
  closeLayer(form)
  await form.inTurn(afterPicking(form, offer))
}

/** Rows that something has closed from outside are there again, as they were; those that were picked are in their group. */
export const reopenRows = (form: FormSession) => {
  const [rows, offer] = [editedRows(form), offeredRows(form)]
  clearLayers(form)
  if (rows.length) editRows(form, rows)
  if (offer?.hasPicked) void form.inTurn(afterPicking(form, offer))
}
