import type { RowDraft } from '@/core/journal'
import type { Dict, ScreenConfig } from '@/core/types'
import { nextKey, placeOfRow, type RowIdentity, readPath, recogniseRows } from '@/core/values'
import type { LoopValues } from './loopValues'
import type { UndoPoint } from './undoPoint'

/** Which row an event belongs to. It stays the same row wherever it stands by now, and whatever record it has. */
export interface RowRef {
  /** Path of the row group. */
  group: string
  row: RowIdentity
  /** The row is in the row editor: until it is taken over, its values are read and written there. */
  draft?: RowDraft
  /** The row has been deleted: what its script does later, as when the user has answered it, still finds it here. */
  deleted?: Dict
  /** The row of which this one is a part. */
  around?: RowRef
  /** The part of it that is in the row editor, too. */
  part?: RowRef
  /** A script goes through all rows of the group: what it writes into the form, and into variables, for this one. */
  loopValues?: { fields: LoopValues; variables: LoopValues }
  /** While the row can be given up: what its scripts have written goes with it then. */
  undoPoint?: UndoPoint
}

/** Rows may have been replaced since the group was looked at last. */
export const recogniseGroup = (
  config: ScreenConfig,
  path: string,
  group: unknown,
  around?: RowIdentity,
  awaitsMore?: boolean,
) => recogniseRows(around ?? (config.attrLink as object) ?? config, path, group, awaitsMore)

/** The group in which the row stands. */
const groupAround = (config: ScreenConfig, data: unknown, { group, around }: RowRef): unknown =>
  around ? readPath(findRow(config, data, around), group.slice(around.group.length + 1)) : readPath(data, group)

/** The number of the row by now, or that which it will have; -1 when it is gone. */
export const findIndex = (
  config: ScreenConfig,
  data: unknown,
  ref: RowRef,
  rows = groupAround(config, data, ref),
): number => {
  const { group, row, draft, deleted, around } = ref
  if (draft?.isNew && !draft.isCommitted) return nextKey(rows)
  const found = placeOfRow(rows, row)
  if (found >= 0) return found
  recogniseGroup(config, group, rows, around?.row)
  const again = placeOfRow(rows, row)
  return again < 0 && (deleted || (draft && !draft.isCommitted)) ? nextKey(rows) : again
}

/** The record of the row by now; nothing when the row is gone. */
export const findRow = (
  config: ScreenConfig,
  data: unknown,
  ref: RowRef,
  rows = groupAround(config, data, ref),
): Dict | undefined => {
  const { draft, deleted } = ref
  if (deleted) return deleted
  if (draft && !draft.isCommitted) return draft.record
  const index = findIndex(config, data, ref, rows)
  return index < 0 ? undefined : (rows as Dict)[index]
}

/** The row is in the row editor, neither taken over nor given up. */
export const isBeingEdited = ({ draft, undoPoint }: RowRef) => !!draft && !draft.isCommitted && !undoPoint?.isReverted
