import type { ReactElement } from 'react'
import type { FieldPlace } from '@/controls/field'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import type { WidgetTemplate } from '@/themes'

/** Something that can be done with one row: behind it when it is swiped, and in its menu. */
export interface RowAction {
  label: string
  icon?: string
  color: string
  /** It cannot be undone: no shortcut leads to it. */
  isFinal?: boolean
  run(row: Dict): unknown
}

/** Whom the rows of a list belong to: a data view, or a row group of a form. Lists only draw, and report here. */
export interface ListHost {
  /** By what rows are told apart, where that is not their `id`. */
  keyOf?(row: Dict): unknown
  /** Its rows are there to be filled in: one that says nothing yet is drawn, too. */
  takesInput?: boolean
  /** Where scripts give rows other ids, and rows come and go, while somebody types in them: which row a record is. */
  identityOf?(row: Dict): object
  /** The row in which a script wants the focus: it is drawn wherever it stands. */
  entered?(): object | undefined
  /** What was typed last may bring another row. */
  scriptsEnded?(): Promise<void>
  /** How the cells of a row read and write it. */
  placeOf(row: Dict, index: number): FieldPlace
  /** A press on a row, or on one of its cells. */
  press(row: Dict, column?: FieldMeta): unknown
  /** Whether a press does anything; without this it does. */
  opens?(row: Dict): boolean
  actions: RowAction[]
  /** Rows can be ticked. */
  tick?(row: Dict): unknown
  /** A press anywhere on the row ticks it: by keyboard and by ear, row and box are one. */
  ticksByPress?: boolean
}

/** How a list that comes in pages gets its rows. */
export interface ListPaging {
  next: () => void
  refresh: () => void
  isLoadingNext?: boolean
  /** The next rows did not come: the user can ask for them again. */
  endsEarly?: boolean
  /** Where the user is, and the one group that was left open; the list starts there when it is shown again. */
  position: { first: number; last: number; offset: number }
  /** Another one brings the list back to its top. */
  topic: number
}

/** What every kind of list is given. */
export interface ListProps {
  mainConfig: ScreenConfig
  /** The list's columns, and the template that places them. */
  config: FieldMeta[]
  widget: WidgetTemplate
  rows: Dict[]
  host: ListHost
  expression?: ExpressionState
  /** The row group of a form that the rows are in. */
  dtlConfig?: FieldMeta
  /** As high as its rows, without a scroller of its own: in forms and in pages of sections. */
  fitted?: boolean
  paging?: ListPaging
  /** What stands in place of rows. */
  empty?: ReactElement
}
