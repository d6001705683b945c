import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { fieldPath } from '../field/place'

/** What a press on a marker means in a form is a matter of the field that holds the places. */
export const coordinateField = ({ attrLink }: ScreenConfig) =>
  asList<FieldMeta>(attrLink).findLast((each) => fieldPath(each).includes('coordinate'))
