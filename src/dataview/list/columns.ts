import { switchItemsDv } from '@/controls/field'
import { fileTypes } from '@/core/fieldTypes'
import { setWidth } from '@/core/sizes'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isEmpty, isOn } from '@/core/values'
import { type Fits, mergeWidget, type WidgetTemplate } from '@/themes'
import type { DataViewButton } from '../types'
import { workflowButton } from '../workflow'
import { menuRoom } from './rowLook'

/** Buttons under each row, in the look of the template's one button slot. */
const rowButtons = (widget: WidgetTemplate, config: ScreenConfig): FieldMeta[] => {
  const slot = widget.dtlButtons?.[0]
  if (!slot || widget.dtlButtonShow === 'swipe' || !isOn(config.GroupLink?.isusewfmconfig)) return []
  const own = asList<DataViewButton>(config.ProcessDtlBtnsDtl)
  const hasWorkflow = own.some(({ processname }) => processname === workflowButton.processname)
  const buttons = hasWorkflow ? own : [workflowButton, ...own]
  const width = buttons.length < 4 ? setWidth(26.5) : 'auto'
  return buttons.map((button) => ({ ...button, ...slot, containerStyle: { ...slot.containerStyle, width } }))
}

/** A badge over the card stays in its corner, wherever the way to the row's actions stands. */
export const besideMenu = (columns: FieldMeta[]): FieldMeta[] => {
  const isTop = ({ side, isshow }: FieldMeta) => side === 'top' && isOn(isshow)
  if (columns.filter(isTop).length !== 1) return columns
  return columns.map((column) => {
    if (!isTop(column)) return column
    const { containerStyle = {} } = column
    const marginRight = Number(containerStyle.marginRight ?? 0) - menuRoom
    return { ...column, containerStyle: { ...containerStyle, marginRight } }
  })
}

/** A text can stand for anything but these: the rows of a row are seen in its editor. */
const noTexts = [...fileTypes, 'image', 'button', 'group']
const isNoText = ({ datatype }: FieldMeta) => noTexts.includes(String(datatype))

/** Merged with a template that was made for no columns in particular. */
const inAnyPlace = (widget: WidgetTemplate, columns: FieldMeta[], config: ScreenConfig): FieldMeta[] => {
  const { otherTexts } = widget
  const texts = columns.filter((column) => !isNoText(column))
  const drawn = mergeWidget(widget, texts, config).map((column) => {
    const control = switchItemsDv(column, config)
    if (!isEmpty(column.position) || (control && control !== 'RenderText')) return column
    // Lists of a form know no choices, times or addresses: only as texts they can be seen.
    return { ...column, ...(!control && { datatype: 'text' }), ...otherTexts }
  })
  const others = columns.filter(isNoText).map((column) => ({ containerStyle: otherTexts?.mainStyle, ...column }))
  return [...drawn, ...others]
}

const isInBody = ({ side }: FieldMeta) => !side || side === 'body'
const orderOf = ({ position }: FieldMeta) => Number(position)

/**
 * A line of the template closes when it holds as many cells as it was made for. Where one of its slots has found no
 * column it would never do so, and take all that follows: the others make up the line alone.
 */
const withWholeLines = ({ showFields }: WidgetTemplate, columns: FieldMeta[]): FieldMeta[] => {
  const drawn = [...columns]
  let line: unknown[] = []
  for (const slot of asList<FieldMeta>(showFields as FieldMeta[])
    .filter(isInBody)
    .sort((a, b) => orderOf(a) - orderOf(b))) {
    line.push(String(slot.position))
    if (line.length !== (slot.rowItemCount || 2)) continue
    const cells = drawn.filter(
      (column) => isInBody(column) && isOn(column.isshow) && line.includes(String(column.position)),
    )
    const last = cells.at(-1)
    if (last && cells.length < line.length) drawn[drawn.indexOf(last)] = { ...last, rowItemCount: cells.length }
    line = []
  }
  return drawn
}

/** In their place a text could not be read. */
const wordless = ['RenderImage', 'RenderMultiAvatar', 'RenderButton', 'RenderCheckbox', 'RenderSwitch', 'RenderEmpty']
const wantsDate = ['datesplit', 'yearMonthText']

/** Beside columns that have their places, a text without one stays a text: the slots of pictures and dates pass it by. */
const fitsIn = (columns: FieldMeta[], config: ScreenConfig): Fits | undefined => {
  if (columns.every(({ themepositionno }) => isEmpty(themepositionno))) return undefined
  return (column, dressed) => {
    if (switchItemsDv(column, config) !== 'RenderText') return true
    if (wantsDate.includes(dressed.rendertype ?? '')) return /^date/.test(String(column.datatype))
    return dressed.side !== 'background' && !wordless.includes(String(switchItemsDv(dressed, config)))
  }
}

const plainTexts = [undefined, 'text', 'label', 'string', 'center']
const isBadge = ({ itemWidth, style, containerStyle }: FieldMeta) =>
  itemWidth === 'auto' && !!(style?.backgroundColor ?? containerStyle?.backgroundColor)
const isPlainText = ({ datatype, rendertype = 'text', style, ...box }: FieldMeta) =>
  !!style &&
  !isBadge({ style, ...box }) &&
  plainTexts.includes(datatype) &&
  /^(text|description|gradientBackgroundText|)$/.test(rendertype)

/** A text without a slot looks like the template's last one, which says the least: in line with it, and read on any picture. */
const likeTheOthers = ({ showFields }: WidgetTemplate, columns: FieldMeta[], config: ScreenConfig): FieldMeta[] => {
  const like = asList<FieldMeta>(showFields as FieldMeta[]).filter(
    (slot) => isPlainText(slot) && slot.style.textAlign !== 'right',
  )
  const last = like.findLast(isInBody) ?? like.at(-1)
  if (!last) return columns
  const { style, containerStyle, iconStyle } = last
  return columns.map((column) =>
    isEmpty(column.position) && switchItemsDv(column, config) === 'RenderText'
      ? { containerStyle, iconStyle, ...column, style: { ...style, ...column.style } }
      : column,
  )
}

/** A box for no column: what is typed there would be lost. */
const isIdleBox = (column: FieldMeta, config: ScreenConfig) =>
  isEmpty(column.paramrealpath) && switchItemsDv(column, config) === 'RenderInput'

/** The columns to draw, each in its slot. Lists of data views draw only members of the row itself. */
export const listColumns = (widget: WidgetTemplate, columns: FieldMeta[], config: ScreenConfig): FieldMeta[] => {
  if (isEmpty(columns)) return []
  const own = isOn(config.isDataView)
    ? columns.filter(({ paramrealpath }) => !isEmpty(paramrealpath) && !paramrealpath!.includes('.'))
    : [...columns, ...rowButtons(widget, config)]
  if (widget.otherTexts) return inAnyPlace(widget, own, config)
  const drawn = mergeWidget(widget, own, config, fitsIn(own, config)).filter((column) => !isIdleBox(column, config))
  return withWholeLines(widget, likeTheOthers(widget, drawn, config))
}

const pictures = [...fileTypes, 'signature']
const silent = new WeakMap<object, Set<unknown>>()
/** The columns of which nobody could read the value: pictures, also those that only the template makes of a text. */
export const saysNothing = (config: ScreenConfig): Set<unknown> => {
  const { ShowColumn = {}, widget } = config
  const known = silent.get(ShowColumn)
  if (known) return known
  const columns = asList<FieldMeta>(ShowColumn)
  const drawn = widget ? listColumns(widget, columns, config) : []
  const found = new Set(
    [
      ...columns.filter(({ datatype }) => pictures.includes(String(datatype))),
      ...drawn.filter((column) => wordless.includes(String(switchItemsDv(column, config)))),
    ].map(({ paramrealpath }) => paramrealpath),
  )
  silent.set(ShowColumn, found)
  return found
}
