import { useEffect } from 'react'
import { CustomAlert } from '@/core/dialogs'
import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'
import { currentPosition } from '@/platform/position'
import { commitField, fieldState, readField, usePlace } from '../../field'

/** Fills a field with the device's position, once, when a form opens without one. */
export const OwnPosition = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  useEffect(() => {
    if (!fieldState(place, item).editable || !isEmpty(readField(place, item))) return
    let left = false
    currentPosition()
      .then((position) => {
        if (!position || left || !isEmpty(readField(place, item))) return
        void commitField(place, item, `${position.latitude}, ${position.longitude}`)
      })
      .catch(({ message }) => left || CustomAlert.show({ message, messageTitle: 'warning' }))
    return () => {
      left = true
    }
  }, [])
  return null
}
