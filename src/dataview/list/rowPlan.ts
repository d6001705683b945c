import type { ComponentType } from 'react'
import { StyleSheet, type ViewStyle } from 'react-native'
import { RenderText } from '@/controls/display'
import { type ControlName, type ControlProps, controlNamed } from '@/controls/field'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { isOn } from '@/core/values'
import { RenderEmpty } from './RenderEmpty'

const kinds: Record<string, ControlName> = {
  multiavatar: 'RenderMultiAvatar',
  string: 'RenderText',
  datetime: 'RenderText',
  date: 'RenderText',
  long: 'RenderText',
  bigdecimal: 'RenderText',
  label: 'RenderText',
  text: 'RenderText',
  file: 'RenderImage',
  image: 'RenderImage',
  base64: 'RenderImage',
  chart: 'RenderChart',
  input: 'RenderInput',
  description: 'RenderInput',
  boolean: 'RenderSwitch',
  button: 'RenderButton',
  checkbox: 'RenderCheckbox',
  radio: 'RenderRadio',
  timer: 'RenderTimer',
}

/** What draws a cell. Lists know fewer kinds of fields than forms, and draw most of them as texts. */
const controlOf = ({ datatype }: FieldMeta, { isDataView }: ScreenConfig): ComponentType<ControlProps> | undefined => {
  if (datatype === 'empty') return RenderEmpty
  const name = Object.hasOwn(kinds, datatype ?? '') ? kinds[datatype!] : isOn(isDataView) ? 'RenderText' : undefined
  return name && controlNamed(name)
}

export interface Cell {
  column: FieldMeta
  Control: ComponentType<ControlProps>
  /** A column that opens and closes an area of the row stands beside it with a chevron. */
  opens?: boolean
  box: ViewStyle
}

/** Where the cells of a row stand. It is the same for all rows of a list, and worked out once. */
export interface RowPlan {
  top: Cell[]
  left: Cell[]
  /** A plain line is one cell that needs no box. */
  lines: { cells: Cell[]; box: ViewStyle; isPlain: boolean }[]
  right: Cell[]
  bottom: Cell[]
  /** The column whose picture lies behind the row. */
  background?: FieldMeta
  /** Nothing but texts: these need no place around them. */
  isText: boolean
}

const boxOf = ({ itemWidth: width }: FieldMeta): ViewStyle =>
  width === undefined ? { flex: 1, minWidth: 0 } : width === 'auto' ? { flexShrink: 1 } : { width }

const compiled = <Style extends ViewStyle>(style: Style) => StyleSheet.create({ style }).style

export const rowPlan = (columns: FieldMeta[], config: ScreenConfig): RowPlan => {
  const plan: RowPlan = { top: [], left: [], lines: [], right: [], bottom: [], isText: true }
  let pending: Cell[] = []
  const closeLine = (itemHeight?: number) => {
    const height = itemHeight === undefined ? undefined : { height: itemHeight }
    // Cells with widths of their own fill the line; between the others long texts would touch.
    const columnGap = pending.every(({ column }) => column.itemWidth === undefined) ? 8 : 0
    const isPlain = pending.length === 1 && !height && pending[0].column.itemWidth === undefined
    const box = compiled({ flexDirection: 'row', columnGap, ...height })
    if (pending.length) plan.lines.push({ cells: pending, box, isPlain })
    pending = []
  }
  // A line closes only when it holds exactly as many cells as its last one asks for.
  const addToBody = (cell: Cell) => {
    pending.push(cell)
    if (pending.length === (cell.column.rowItemCount || 2)) closeLine(cell.column.itemHeight)
  }
  for (const column of columns) {
    const Control = isOn(column.isshow) ? controlOf(column, config) : undefined
    if (!Control) continue
    const cell: Cell = { column, Control, box: compiled(boxOf(column)) }
    plan.isText &&= Control === RenderText
    const side: string = column.side || 'body'
    if (side === 'body') addToBody(cell)
    else if (side === 'background') plan.background ??= column
    else if (side === 'top' || side === 'left' || side === 'right' || side === 'bottom') plan[side].push(cell)
    if (side !== 'body' && String(column.paramrealpath).toLowerCase() === 'relatedkm.knowledge') {
      addToBody({ ...cell, opens: true })
    }
  }
  closeLine()
  // The first one stands nearest to the body.
  plan.left.reverse()
  return plan
}
