import { endTyping } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { asList } from '@/core/values'
import { ChangeEventInput, runChange } from '../change'
import { rowsChanged } from '../handlers'
import { withRows } from '../rowGroup'
import type { Work } from '../running'
import type { FormSession } from '../session'
import { putGroup, scriptPlace } from './openGroups'
import { closeAddRows, editedRow, giveUpRow } from './rowEditor'

/** In basket mode the basket's rows become those of the group that shows the same list. */
const takeBasket = (form: FormSession) => {
  const { now } = form
  const list = now.rowsconfigData?.config
  const group = asList<FieldMeta>(form.config.groupNames).find(
    ({ lookupkeymetadataid }) => list && String(lookupkeymetadataid) === String(list.metadataid),
  )
  if (group) putGroup(form, group, withRows({}, asList(now.basketItems)))
}

/** What the rows that were picked call for when their list is closed. */
const afterPicking = (form: FormSession, group: FieldMeta): Work => {
  const { hasPicked } = form
  const usesBasket = !!form.now.isUseBasket
  return async () => {
    await runChange(form, group, scriptPlace(form, group))
    if (usesBasket) takeBasket(form)
    if (hasPicked || usesBasket) await rowsChanged(form)
  }
}

/** The same for a list that something closes from outside. */
export const pickedWork = (form: FormSession): Work[] => {
  const { addRowsModal, addRowsFieldConfig } = form.now
  return addRowsModal && addRowsFieldConfig && form.isPicking && form.hasPicked
    ? [afterPicking(form, addRowsFieldConfig)]
    : []
}

/** Back from the screen for rows. Picked rows are in their group already; a row that was not saved is given up. */
export const leaveAddRows = async (form: FormSession, group: FieldMeta): Promise<void> => {
  endTyping()
  if (!form.isPicking) {
    const { group: own = group } = editedRow(form) ?? {}
    await giveUpRow(form)
    return ChangeEventInput(form, own, scriptPlace(form, own))
  }
  const work = afterPicking(form, group)
  closeAddRows(form)
  await form.work.track(work)
}
