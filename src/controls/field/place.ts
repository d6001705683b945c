import { createContext, useContext } from 'react'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'

/**
 * Where the fields below it live. Controls know records only through their place: the open form, the row being
 * edited, a row of a list, a list's filter and the sign-in screen each provide one.
 */
export interface FieldPlace {
  kind: 'form' | 'rowEditor' | 'groupRow' | 'listRow' | 'criteria' | 'signIn' | 'kpi'
  /** The live record. Ask each time: publishing puts a copy in its place. */
  record(): Dict
  /** Path of the field's value in that record. */
  pathOf(field: FieldMeta): string
  config(): ScreenConfig
  expression(): ExpressionState | undefined
  /** Calls back whenever the record or the expression state may have changed. */
  subscribe(changed: () => void): () => void
  /** Writes values by path into the record, then runs what this change calls for; ends when that has ended. */
  commit(field: FieldMeta, values: Dict): Promise<void>
  /** A press on a button field; the argument says which part of it ("plus", "minus", "takePhoto" …). */
  press(field: FieldMeta, argument?: unknown): void
  /** The row group and row that the record is, where it is one. */
  row?: { group: string; index: number }
}

export const PlaceContext = createContext<FieldPlace | null>(null)

export const usePlace = (): FieldPlace => {
  const place = useContext(PlaceContext)
  if (!place) throw new Error('A field control needs a field place around it')
  return place
}

/** Names a field for tests and for scrolling to it: its path, with the row's number inside a row group. */
export const fieldTestID = (place: FieldPlace, field: FieldMeta) =>
  place.row ? `${place.row.group}.${place.row.index}.${place.pathOf(field)}` : place.pathOf(field)
