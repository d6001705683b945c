import { ImageViewer } from '@/controls/display'
import type { FieldPlace } from '@/controls/field'
import { fieldName } from '@/controls/field'
import { handleButtonPress } from '@/controls/input'
import { showMedia } from '@/controls/media'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { isOn } from '@/core/values'
import { addBasketItem, removeBasketItem } from '../basket'
import { SelectDataViewItemBtn } from '../buttons'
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
    const place: FieldPlace = {
      kind: 'listRow',
      record: () => current,
      pathOf: fieldName,
      config: () => config,
      expression: () => expression,
      subscribe: neverChanges,
      keeps: isKept,
      opens: () => opensSomething(current, config),
      commit: async (field, values) => {
        // A text that can be pressed changes nothing: it stands for its row.
        if (!Object.keys(values).length) return void press(current, field)
        const before = Number(current[fieldName(field)]) || 0
        current = session?.replaceRow(current, values) ?? Object.assign(current, values)
        if (!isOn(field.usebasket)) return
        if (Number(current[fieldName(field)]) < before) removeBasketItem(current, field)
        else addBasketItem(current)
      },
      press: (field) => {
        if (field.customActionButton) return handleButtonPress(place, field)
        if (field.rendertype === 'DVBottomButton')
          return SelectDataViewItemBtn(field as DataViewButton, current, config)
        return press(current, field)
      },
      file: (field) => {
        const path = current[fieldName(field)]
        if (!showMedia(path, undefined, current)) ImageViewer.show(current, field, 0, path)
      },
    }
    return place
  }

  const tick = (row: Dict) => session?.replaceRow(row, { checkType: row.checkType !== true })
  const canTick = String(config.Style?.showcheckbox) === 'true' && !!session
  const opens = (row: Dict) => opensSomething(row, config)
  return { keyOf: session?.keyOf, placeOf, press, opens, actions: rowActions(config), ...(canTick && { tick }) }
}
