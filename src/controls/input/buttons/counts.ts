import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { pushRoute } from '@/core/navigationRef'
import { isSignedIn } from '@/core/sessionUser'
import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'
import { type FieldPlace, readField } from '../../field'
import { readNumber } from '../text/numbers'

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

/** Keeps the count in the record. The place tends the basket or the list that the record is chosen from. */
const setCount = (place: FieldPlace, item: FieldMeta, count: number | undefined): Promise<void> | undefined => {
  if (count === undefined || count === Number(readField(place, item) || 0)) return undefined
  return place.commit(item, { [place.pathOf(item)]: count, checkType: count > 0 })
}

export const counterClick = (place: FieldPlace, item: FieldMeta, step: CountStep) => {
  if (isEmpty(item.paramrealpath)) return CustomAlert.show({ message: 'Талбарын position тохируулна уу' })
  if (!isSignedIn()) {
    globValue.afterLogin = true
    return pushRoute('Login')
  }
  return setCount(place, item, stepCount(readField(place, item), step))
}

export const onCountChange = (place: FieldPlace, item: FieldMeta, text: string) =>
  setCount(place, item, typedCount(text))
