import { endTyping } from '@/controls/field'
import { globValue } from '@/core/globValue'
import type { FieldMeta } from '@/core/types'
import { asList, writePath } from '@/core/values'
import { ChangeEventInput } from '../change'
import { takePicked } from './pickList'
import { closeAddRows } from './rowEditor'
import { groupPath, ownValuesOf, withRows } from './rowGroup'
import { rowsChanged } from './rowsChanged'

/** In basket mode the basket's rows become those of the group that shows the same list. */
const takeBasket = () => {
  const list = globValue.rowsconfigData?.config
  const group = asList<FieldMeta>(globValue.mainConfig?.groupNames).find(
    ({ lookupkeymetadataid }) => list && String(lookupkeymetadataid) === String(list.metadataid),
  )
  if (group) writePath(globValue.data, groupPath(group), withRows(ownValuesOf({}), asList(globValue.basketItems)))
}

/** Back from the screen for rows to the form. Picked rows are there already; a row that was not saved is given up. */
export const leaveAddRows = async (group: FieldMeta): Promise<void> => {
  endTyping()
  const hasPicked = takePicked()
  const usesBasket = !!globValue.isUseBasket
  closeAddRows()
  await ChangeEventInput(group)
  if (usesBasket) takeBasket()
  if (hasPicked || usesBasket) await rowsChanged()
}
