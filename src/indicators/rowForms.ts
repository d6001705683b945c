import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { basketKey, bindBasket, detailRows, keepDetailRows, keepRowForm } from '@/core/rowBasket'
import { asText, asTyped, checkIsRequiredVL, checkRowsRelationCrud } from '@/core/save'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, deepCopy, isEmpty, readPath, recordsIn } from '@/core/values'
import { type FormSession, hasAllFiles, showMissing } from '@/forms'
import { checkRelationCriteria, detailPathOf, setMapDetailConfig } from './mappings'
import type { IndicatorRelation } from './types'

/** A record was opened: its rows take the place of what was left from the last time. */
export const takeDetailRows = (config: ScreenConfig, data: Dict) => {
  const relation = checkRowsRelationCrud(config)
  if (!relation) return
  const path = detailPathOf(relation)
  globValue.deleteBasketRowsArray = []
  keepDetailRows(bindBasket(config), recordsIn(path ? readPath(data, path) : undefined), false)
}

/** Opens the form of a detail row: for a new one, or for one that is there. */
const openRowForm = (relation: IndicatorRelation, json: Dict) => {
  const item = {
    actionmetadataid: relation.id,
    actionmetatypeid: ACTION_TYPE_ID.BUSINESS_GLOSSARY,
    methodname: relation.typecode,
    config: { indicatorid: relation.parentid },
    defaultData: setMapDetailConfig(relation.mapdetailconfig),
  }
  navigator.open(item, { basketAddRows: true, ...json })
}

export const addDetailRow = (config: ScreenConfig) => {
  const relation: IndicatorRelation | undefined = checkRowsRelationCrud(config)
  if (!relation) return
  const { success, message } = isEmpty(relation.criteria) ? { success: true } : checkRelationCriteria(relation)
  if (success) openRowForm(relation, {})
  else CustomAlert.show({ messageTitle: 'warning', message })
}

/** A press on a row in the basket of the record. */
export const editDetailRow = (config: ScreenConfig, row: Dict, basketItemIndex: number) => {
  const relation: IndicatorRelation | undefined = checkRowsRelationCrud(config)
  if (!relation) return
  const basketData = { ...row, ...setMapDetailConfig(relation.mapdetailconfig) }
  openRowForm(relation, { basketData, basketItemIndex: String(basketItemIndex) })
}

/** A row is sent as it is kept here: its times and days travel as those of the record do. */
const sentValue = (given: unknown, field: FieldMeta) => {
  // A 0 that stands for a choice is none.
  const value = isEmpty(field.lookuptype) ? asTyped(given, field) : given
  // Scripts of the record add up what those of a row have counted: that stays a number.
  return typeof value === 'string' || value instanceof Date ? asText(value, field.datatype) : value
}

/** Puts the row of a row form among those of the record below it. Fails with what is missing. */
const basketSave = (config: ScreenConfig, row: Dict, expression?: ExpressionState) => {
  for (const field of asList<FieldMeta>(config.attrLink)) {
    const { paramrealpath = '' } = field
    if (paramrealpath in row) row[paramrealpath] = sentValue(row[paramrealpath], field)
  }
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
export const saveDetailRow = async (form: FormSession): Promise<boolean> => {
  await form.work.ended()
  if (!form.isOpen || !hasAllFiles(form)) return false
  try {
    basketSave(form.config, deepCopy(form.data), form.expression)
    return true
  } catch (error) {
    const handler = () => void showMissing(form)
    CustomAlert.show({ type: 'alert', messageTitle: 'error', message: (error as Error).message, handler })
    return false
  }
}
