import { addBasketItem, removeBasketItem } from '@/core/basket'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { pushRoute } from '@/core/navigationRef'
import { isSignedIn } from '@/core/sessionUser'
import type { Dict, FieldMeta } from '@/core/types'
import { isEmpty, isOn, isSaid } from '@/core/values'
import { type FieldPlace, readField } from '../field/place'
import { readNumber } from '../input/text/numbers'

export type CountStep = 'plus' | 'minus'

/** Counts are whole numbers from 0 on. */
export const stepCount = (value: unknown, step: CountStep): number => {
  const count = Number(value) || 0
  if (step === 'plus') return Math.max(0, Math.floor(count)) + 1
  return Math.max(0, Math.ceil(count) - 1)
}

/** The number that a typed text is, or begins with; nothing when it begins with none. */
export const typedCount = (text: string): number | undefined => {
  const count = Number(readNumber(text, { datatype: 'integer' }) ?? Number.parseInt(text, 10))
  return Number.isNaN(count) ? undefined : Math.max(0, count)
}

/** What the basket gets to know: on a page of its own a row is still the one of the list that led there. */
const countedRow = (place: FieldPlace): Dict => {
  const record = place.record()
  const pressed = place.kind === 'form' && !isEmpty(record.id) && place.values?.().selectDataViewItemValue
  return pressed && String(pressed.id) === String(record.id) ? { ...pressed, ...record } : record
}

/** Keeps the count in the record, and in the basket where it belongs there. */
const setCount = (place: FieldPlace, item: FieldMeta, count: number | undefined): Promise<void> | undefined => {
  const value = readField(place, item)
  // Nothing is no count yet: a 0 that is typed there says more.
  if (count === undefined || (isSaid(value) && count === Number(value))) return undefined
  const path = place.pathOf(item)
  const values = { [path]: count, checkType: count > 0 }
  // The basket first: an order that was made from it has the last word on its rows.
  if (isOn(item.usebasket)) {
    const counted = { ...countedRow(place), ...values }
    if (!count || count < Number(value)) removeBasketItem(counted, { paramrealpath: path })
    else addBasketItem(counted)
  }
  return place.commit(item, values)
}

export const counterClick = (place: FieldPlace, item: FieldMeta, step: CountStep) => {
  if (isEmpty(item.paramrealpath)) return CustomAlert.show({ message: 'fieldWithoutPlace' })
  if (!isSignedIn()) {
    globValue.afterLogin = true
    return pushRoute('Login')
  }
  const value = readField(place, item)
  if (step === 'minus' && !(Number(value) > 0)) return undefined
  return setCount(place, item, stepCount(value, step))
}

export const onCountChange = (place: FieldPlace, item: FieldMeta, text: string) =>
  setCount(place, item, typedCount(text))
