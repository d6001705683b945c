import { CustomAlert } from '@/core/dialogs'
import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'
import { currentPosition } from '@/platform/position'
import { isForViewing } from '../field/fieldState'
import { commitField, type FieldPlace, readField } from '../field/place'

/**
 * Fills an empty field with the device's position, also one that the user may not change or see. Gives what ends it: a user
 * who has left wants to hear no more.
 */
export const takePosition = (place: FieldPlace, item: FieldMeta): (() => void) | undefined => {
  const isFilled = () => !isEmpty(readField(place, item))
  if (isForViewing(place, item) || isFilled()) return undefined
  let left = false
  currentPosition()
    .then((position) => {
      if (!position || left || isFilled()) return
      void commitField(place, item, `${position.latitude}, ${position.longitude}`)
    })
    .catch(({ message }) => left || CustomAlert.show({ message, messageTitle: 'warning' }))
  return () => {
    left = true
  }
}
