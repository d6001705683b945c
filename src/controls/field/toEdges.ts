import type { FieldMeta } from '@/core/types'
import { gutter } from '@/core/ui'
import type { FieldPlace } from './place'

const onPages = new Set(['form', 'rowEditor', 'criteria'])
const looks = { outside: { marginHorizontal: -gutter }, inside: { paddingHorizontal: gutter } }

/** On a page, a field that scrolls sideways goes on to the edges of the screen: the looks of the scroller and its content. */
export const toEdges = ({ kind }: FieldPlace, { columnwidth }: FieldMeta): Partial<typeof looks> =>
  onPages.has(kind) && (Number.parseFloat(String(columnwidth)) || 100) === 100 ? looks : {}
