import { pressButton } from '@/controls/abilities'
import { type FieldPlace, fieldName } from '@/controls/field'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { isOn } from '@/core/values'
import { nameOf, SelectDataViewItemBtn } from '../buttons'
import { sessionOf } from '../listSession'
import { opensSomething, selectDataViewItemList } from '../rowPress'
import type { DataViewButton, DataViewConfig } from '../types'
import type { ListHost } from './host'
import { rowActions } from './rowActionList'

const neverChanges = () => () => {}

/** Kinds whose controls change a value. Nobody keeps what is changed in a row of a list, but for counts of its basket. */
const changeable = ['boolean', 'checkbox', 'description', 'input', 'radio']
const isKept = ({ datatype, usebasket }: FieldMeta) => isOn(usebasket) || !changeable.includes(String(datatype))

/** The rows of a data view. */
export const dataViewHost = (screen: ScreenConfig, expression?: ExpressionState): ListHost => {
  const config = screen as DataViewConfig
  const session = sessionOf(screen)
  const press: ListHost['press'] = (row, column) => selectDataViewItemList(row, config, column)

  const placeOf = (row: Dict): FieldPlace => {
    let current = row
    return {
      kind: 'listRow',
      record: () => current,
      pathOf: fieldName,
      config: () => config,
      expression: () => expression,
      subscribe: neverChanges,
      keeps: isKept,
      opens: () => opensSomething(current, config),
      rowName: () => nameOf(current, config),
      openRow: (field) => press(current, field),
      commit: async ({ usebasket }, values) => {
        if (!Object.keys(values).length) return
        const put = isOn(usebasket) ? session?.replaceRow : session?.enter
        current = put?.(current, values) ?? Object.assign(current, values)
      },
      press(field, argument) {
        return field.rendertype === 'DVBottomButton' && !field.customActionButton
          ? SelectDataViewItemBtn(field as DataViewButton, current, config)
          : pressButton(this, field, argument)
      },
    }
  }

  const tick = (row: Dict) => session?.replaceRow(row, { checkType: row.checkType !== true })
  const canTick = String(config.Style?.showcheckbox) === 'true' && !!session
  const opens = (row: Dict) => opensSomething(row, config)
  return { keyOf: session?.keyOf, placeOf, press, opens, actions: rowActions(config), ...(canTick && { tick }) }
}
