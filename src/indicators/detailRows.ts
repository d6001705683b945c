import { basketKey, detailRows, keepDetailRows, keepRowForm } from '@/core/detailRows'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { checkIsRequiredVL, checkRowsRelationCrud } from '@/core/save'
import type { Dict, ExpressionState, ScreenConfig } from '@/core/types'
import { isEmpty, readPath, recordsIn } from '@/core/values'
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
export const basketSave = (config: ScreenConfig, row: Dict, expression?: ExpressionState) => {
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
