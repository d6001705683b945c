import { endTyping } from '@/controls/field'
import { globValue } from '@/core/globValue'
import type { FieldMeta } from '@/core/types'
import { asList } from '@/core/values'
import { ChangeEventInput, runChange } from '../change'
import { rowsChanged } from '../handlers'
import { track, type Work } from '../running'
import { putGroup, scriptPlace } from './openGroups'
import { hasPicked } from './pickList'
import { closeAddRows, editedRow, giveUpRow, offersRows } from './rowEditor'
import { withRows } from './rowGroup'

/** In basket mode the basket's rows become those of the group that shows the same list. */
const takeBasket = () => {
  const list = globValue.rowsconfigData?.config
  const group = asList<FieldMeta>(globValue.mainConfig?.groupNames).find(
    ({ lookupkeymetadataid }) => list && String(lookupkeymetadataid) === String(list.metadataid),
  )
  if (group) putGroup(group, withRows({}, asList(globValue.basketItems)))
}

/** What the rows that were picked call for when their list is closed. */
const afterPicking = (group: FieldMeta, hasPicked: boolean): Work => {
  const config = globValue.mainConfig
  const usesBasket = !!globValue.isUseBasket
  return async () => {
    await runChange(group, scriptPlace(group))
    if (usesBasket) takeBasket()
    if (hasPicked || usesBasket) await rowsChanged(config)
  }
}

/** The same for a list that something closes from outside. */
export const pickedWork = (): Work[] =>
  globValue.addRowsModal && offersRows() && globValue.addRowsFieldConfig && hasPicked()
    ? [afterPicking(globValue.addRowsFieldConfig, true)]
    : []

/** Back from the screen for rows. Picked rows are in their group already; a row that was not saved is given up. */
export const leaveAddRows = async (group: FieldMeta): Promise<void> => {
  endTyping()
  if (!offersRows()) {
    const { group: own = group } = editedRow() ?? {}
    await giveUpRow()
    return ChangeEventInput(own, scriptPlace(own))
  }
  const work = afterPicking(group, hasPicked())
  closeAddRows()
  await track(work)
}
