import type { ComponentType } from 'react'
import { StyleSheet, type ViewStyle } from 'react-native'
import { RenderText } from '@/controls/display'
import { type ControlProps, controlNamed, switchItemsDv } from '@/controls/field'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { space } from '@/core/ui'
import { isEmpty, isOn, lastName } from '@/core/values'
import { isName } from '../buttons'

export interface Cell {
  column: FieldMeta
  Control: ComponentType<ControlProps>
  /** A column that opens and closes an area of the row stands beside it with a chevron. */
  opens?: boolean
  box?: ViewStyle
}

/** Where the cells of a row stand. It is the same for all rows of a list, and worked out once. */
export interface RowPlan {
  top: Cell[]
  left: Cell[]
  /** A plain line is one cell that needs no box. */
  lines: { key: number; cells: Cell[]; box: ViewStyle; isPlain: boolean }[]
  right: Cell[]
  bottom: Cell[]
  /** The column whose picture lies behind the row. */
  background?: FieldMeta
  /** The body lies on a picture that has no room of its own. */
  isPictured: boolean
  /** Where the row has its texts, if nothing else in it can be read aloud. */
  names?: string[]
  /** The first text that tells the row from others. */
  title?: FieldMeta
  /** Nothing but texts: these need no place around them. */
  isText: boolean
  /** Some cells can be pressed by themselves. The row's own button then lies behind them, not around them. */
  holdsButtons: boolean
}

const compiled = <Style extends ViewStyle>(style: Style) => StyleSheet.create({ style }).style

const pressedTexts = ['textIcon', 'touchableText', 'textMoreButton']

const isButton = ({ column, Control, opens }: Cell): boolean => {
  if (opens) return true
  if (Control === RenderText) return isOn(column.pressable) || pressedTexts.includes(column.rendertype ?? '')
  if (column.datatype === 'chart' || column.datatype === 'empty') return false
  // Pictures open by themselves, unless the template says otherwise.
  return isEmpty(column.onPressImage)
}

const switches = ['RenderSwitch', 'RenderCheckbox']

/** Others have a caption, or a word for a missing value. */
const saysOnlyItsValue = ({ column: { rendertype, defaultdata }, Control }: Cell) =>
  Control === RenderText &&
  isEmpty(defaultdata) &&
  /^(text|title|description|datesplit|yearMonthText|)$/.test(rendertype ?? '')

const isAsWideAsText = ({ column }: Cell) => column.itemWidth === 'auto'

/**
 * The cells of a line with their widths. One as wide as its text leaves the others what remains; where all are, what
 * finds no room goes on in the next line.
 */
const inLine = (cells: Cell[]): { cells: Cell[]; flows: boolean } => {
  const flows = cells.every(isAsWideAsText)
  const shares = cells.some(isAsWideAsText)
  const boxOf = (cell: Cell): ViewStyle => {
    const width = cell.column.itemWidth
    if (width === undefined) return { flex: 1, minWidth: shares ? '15%' : 0 }
    return isAsWideAsText(cell)
      ? { maxWidth: flows ? '100%' : '65%', flexShrink: 1 }
      : { width, flexShrink: shares ? 0 : 1, minWidth: 0 }
  }
  return { cells: cells.map((cell) => ({ ...cell, box: compiled(boxOf(cell)) })), flows }
}

/**
 * `whole`: where the cells stand when none is hidden. Those that are left keep their lines and boxes: in one of them somebody
 * may be typing.
 */
export const rowPlan = (columns: FieldMeta[], config: ScreenConfig, whole?: RowPlan): RowPlan => {
  const plan: RowPlan = {
    top: [],
    left: [],
    lines: [],
    right: [],
    bottom: [],
    isPictured: false,
    names: [],
    isText: true,
    holdsButtons: false,
  }
  let pending: Cell[] = []
  const closeLine = (itemHeight?: number) => {
    const height = itemHeight === undefined ? undefined : { height: itemHeight }
    const line = whole?.lines.find(({ cells }) => cells.some(({ column }) => column === pending[0]?.column))
    const isPlain =
      pending.length === 1 && !height && pending[0].column.itemWidth === undefined && line?.isPlain !== false
    const last = plan.lines.at(-1)?.key ?? -1
    // What stood in one line can have become two.
    const key = !whole ? last + 1 : line && line.key > last ? line.key : last + 0.01
    const { cells, flows } = inLine(pending)
    const box = compiled({
      flexDirection: 'row',
      flexWrap: flows ? 'wrap' : 'nowrap',
      alignItems: !flows && pending.some(isAsWideAsText) ? 'center' : 'stretch',
      // Texts that follow each other bring their own distance: one that is missing leaves no gap.
      columnGap: flows ? 0 : space.s,
      ...height,
    })
    if (cells.length) plan.lines.push({ key, cells, box, isPlain })
    pending = []
  }
  // A line closes only when it holds exactly as many cells as its last one asks for.
  const addToBody = (cell: Cell) => {
    pending.push(cell)
    if (pending.length === (cell.column.rowItemCount || 2)) closeLine(cell.column.itemHeight)
  }
  for (const column of columns) {
    const kind = isOn(column.isshow) && switchItemsDv(column, config)
    if (!kind) continue
    // A slot without a column has nothing to switch.
    const name = isEmpty(column.paramrealpath) && switches.includes(kind) ? 'RenderEmpty' : kind
    const Control = controlNamed(name)
    const cell: Cell = { column, Control }
    plan.isText &&= Control === RenderText
    if (saysOnlyItsValue(cell)) plan.names?.push(lastName(column.paramrealpath))
    else if (name !== 'RenderImage') plan.names = undefined
    plan.holdsButtons ||= isButton(cell)
    // A slot without a column has nothing to name the row by.
    if (Control === RenderText && !isEmpty(column.paramrealpath) && isName(column)) plan.title ??= column
    const side: string = column.side || 'body'
    plan.isPictured ||= side === 'body' && column.rendertype === 'imageBackground' && !column.itemHeight
    if (side === 'body') addToBody(cell)
    else if (side === 'background') plan.background ??= column
    else if (side === 'top' || side === 'left' || side === 'right' || side === 'bottom') plan[side].push(cell)
    if (side !== 'body' && String(column.paramrealpath).toLowerCase() === 'relatedkm.knowledge') {
      addToBody({ ...cell, opens: true })
      plan.holdsButtons = true
    }
  }
  closeLine()
  plan.top = inLine(plan.top).cells
  return plan
}
