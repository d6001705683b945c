import { endTyping } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { asList } from '@/core/values'
import { ChangeEventInput, runChange } from '../change'
import { rowsChanged } from '../handlers'
import { withRows } from '../rowGroup'
import type { Work } from '../running'
import type { FormSession } from '../session'
import { clearLayers, closeLayer, editedRow, editedRows, editRows, type OfferedRows, offeredRows } from './layers'
import { putGroup, scriptPlace } from './openGroups'
import { giveUpRow } from './rowEditor'

/** In basket mode the basket's rows become those of the group that shows the same list. */
const takeBasket = (form: FormSession, { list: { config } }: OfferedRows) => {
  const group = asList<FieldMeta>(form.config.groupNames).find(
    ({ lookupkeymetadataid }) => String(lookupkeymetadataid) === String(config.metadataid),
  )
  if (group) putGroup(form, group, withRows({}, asList(form.now.basketItems)))
}

/** What the rows that were picked call for when their list is closed. */
const afterPicking = (form: FormSession, offer: OfferedRows): Work => {
  const { group, hasPicked } = offer
  const usesBasket = !!form.now.isUseBasket
  return async () => {
    await runChange(form, group, scriptPlace(form, group))
    if (usesBasket) takeBasket(form, offer)
    if (hasPicked || usesBasket) await rowsChanged(form)
  }
}

/** Back from the screen for rows. Picked rows are in their group already; a row that was not saved is given up. */
export const leaveAddRows = async (form: FormSession, group: FieldMeta): Promise<void> => {
  endTyping()
  const offer = offeredRows(form)
  if (!offer) {
    const { group: own = group } = editedRow(form) ?? {}
    await giveUpRow(form)
    return ChangeEventInput(form, own, scriptPlace(form, own))
  }
  closeLayer(form)
  await form.work.track(afterPicking(form, offer))
}

/** Rows that something has closed from outside are there again, as they were; those that were picked are in their group. */
export const reopenRows = (form: FormSession) => {
  const [rows, offer] = [editedRows(form), offeredRows(form)]
  clearLayers(form)
  if (rows.length) editRows(form, rows)
  if (offer?.hasPicked) void form.work.track(afterPicking(form, offer))
}
