import { basketKey, detailRows, keepDetailRows, keepRowForm } from '@/core/detailRows'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { checkIsRequiredVL, checkRowsRelationCrud } from '@/core/save'
import type { Dict, ExpressionState, ScreenConfig } from '@/core/types'
import { deepCopy, isEmpty, readPath, recordsIn } from '@/core/values'
import { type FormSession, showMissing } from '@/forms'
import { detailPathOf } from './mappings'

/** A record was opened: its rows take the place of what was left from the last time. */
export const takeDetailRows = (config: ScreenConfig, data: Dict) => {
  const relation = checkRowsRelationCrud(config)
  if (!relation) return
  const path = detailPathOf(relation)
  globValue.deleteBasketRowsArray = []
  keepDetailRows(basketKey(config), recordsIn(path ? readPath(data, path) : undefined), false)
}

/** Puts the row of a row form among those of the record below it. Fails with what is missing. */
const basketSave = (config: ScreenConfig, row: Dict, expression?: ExpressionState) => {
  checkIsRequiredVL(config, row, expression)
  const { mainConfig = {}, selectDataViewItemValue } = navigator.screenBelow() ?? {}
  const key = basketKey(mainConfig, selectDataViewItemValue)
  const rows = [...detailRows(key)]
  const index = config.basketEditRows && !isEmpty(config.basketItemIndex) ? Number(config.basketItemIndex) : rows.length
  rows[index] = row
  keepRowForm(mainConfig.indicatorid, config, expression)
  keepDetailRows(key, rows)
  navigator.back('basketSave')
}

/** The save button of a row form. The server gets the row with its record. */
export const saveDetailRow = async (form: FormSession) => {
  await form.work.ended()
  if (!form.isOpen) return
  try {
    basketSave(form.config, deepCopy(form.data), form.expression)
  } catch (error) {
    const handler = () => void showMissing(form)
    CustomAlert.show({ type: 'alert', messageTitle: 'error', message: (error as Error).message, handler })
  }
}
