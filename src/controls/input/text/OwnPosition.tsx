import { useEffect } from 'react'
import type { FieldMeta } from '@/core/types'
import { takePosition } from '../../abilities/position'
import { usePlace } from '../../field'

/** Fills a field with the device's position, once, when a form opens without one. */
export const OwnPosition = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  useEffect(() => takePosition(place, item), [])
  return null
}
