import { pickerLookups } from '@/core/fieldTypes'
import type { Side, TemplateField, WidgetTemplate } from './template'

// What draws a slot: the data type picks the control, the second word its variant.
// A part left out keeps the column's own value: 'text', '/avatar', 'image/icon', ''.
type TextRender =
  | 'text'
  | 'string'
  | 'title'
  | 'description'
  | 'labelValue'
  | 'iconLabel'
  | 'textIcon'
  | 'textIconLabel'
  | 'touchableText'
  | 'rowColorTimeLineText'
  | 'gradientBackgroundText'
  | 'gradientIconLabelText'
  | 'cardText'
  | 'currentDateText'
  | 'textMoreButton'
  | 'weather'
  | 'textOrAudio'
  | 'datesplit'
  | 'yearMonthText'
  | 'countDown'
type ImageRender =
  | 'image'
  | 'editImage'
  | 'headerImage'
  | 'imageBackground'
  | 'gradientHeader'
  | 'listImageBackground'
  | 'avatar'
  | 'icon'
  | 'multiFile'
  | 'audioRecorder'
  | 'recordAudio'
  | 'videoPlayer'
type ButtonRender =
  | 'button'
  | 'textButton'
  | 'iconButton'
  | 'counterButton'
  | 'bigCounterButton'
  | 'likedButton'
  | 'heartButton'
  | 'starRating'
  | 'circle'
  | 'slide'
  | 'contactButton'
  | 'floatingActionButton'
  | 'DVBottomButton'
type InputRender =
  | 'input'
  | 'inputRightIcon'
  | 'searchInput'
  | 'square'
  | 'multiSelectCircle'
  | 'inputSuggestionRows'
  | 'inputWithNumberKeyboard'
  | 'inputWithNumberKeyboard2'
  | 'inputOrAudio'
  | 'textpicker'
  | 'picker'
  | 'date'
  | 'weekCalendarList'
  | 'checkbox'
  | 'radio'
  | 'placeHolderTextSwitch'
  | 'iconLabelSwitch'
  | 'simple'
type ChartKind =
  | 'line'
  | 'progressLine'
  | 'progressLine2'
  | 'progressLine3'
  | 'circleChartInsideValue'
  | 'circleChartBottomValue'
  | 'bezierLineChart'
  | 'barChart'
  | 'pieChart'
  | 'pie'
  | 'contributionGraph'

export type Kind =
  | ''
  | `/${TextRender | ImageRender | ButtonRender | InputRender}`
  | 'text'
  | 'label'
  | 'string'
  | 'date'
  | 'datetime'
  | 'time'
  | 'decimal'
  | 'bigdecimal'
  | 'integer'
  | 'long'
  | `${'text' | 'label' | 'string' | 'center' | 'bigdecimal'}/${TextRender}`
  | 'label/input'
  | 'image'
  | 'file'
  | `${'image' | 'file'}/${ImageRender}`
  | 'button'
  | `button/${ButtonRender}`
  | 'input'
  | 'check'
  | 'combo'
  | 'picker'
  | 'popup'
  | 'radio'
  | 'checkbox'
  | 'boolean'
  | 'description'
  | 'description_auto'
  | 'text_editor'
  | 'multiavatar'
  | 'empty'
  | 'busSeat'
  | `${'input' | 'picker' | 'popup' | 'string' | 'date' | 'boolean' | 'description'}/${InputRender}`
  | `${'decimal' | 'bigdecimal' | 'long'}/${InputRender}`
  | `chart/${ChartKind}`
  | `timer/${'gradientLineTimer' | 'circleTimer' | 'dateCountDownTimer'}`
  | `coordinate/${'map' | 'choose' | 'marker'}`

export type Code =
  | `DV_theme${number}`
  | `BP_theme${number}`
  /** Process forms only. */
  | 'map'
  | 'fileViewType'
export interface Entry {
  codes: readonly Code[]
  template: WidgetTemplate
}

/** A template and the theme codes that select it. Bare numbers ("40") are derived by the registry. */
export const template = (
  codes: Code | readonly Code[],
  keys: WidgetTemplate,
  showFields?: readonly TemplateField[],
): Entry => ({
  codes: typeof codes === 'string' ? [codes] : codes,
  template: showFields ? { ...keys, showFields } : keys,
})
export const form = template
export const list = (codes: Code | readonly Code[], keys: WidgetTemplate, slots: readonly TemplateField[]) =>
  template(codes, { type: 'list', ...keys }, slots)
export const carousel = (codes: Code | readonly Code[], keys: WidgetTemplate, slots: readonly TemplateField[]) =>
  template(codes, { type: 'carousel', ...keys }, slots)
export const grid = (codes: Code | readonly Code[], keys: WidgetTemplate, slots: readonly TemplateField[]) =>
  template(codes, { type: 'grid', ...keys }, slots)

/** What draws a field, without a position: the look of a kind of field. */
export const view = (kind: Kind, keys: TemplateField = {}): TemplateField => {
  const [datatype, variant] = kind.split('/')
  return {
    ...(datatype && { datatype }),
    ...(variant && (datatype === 'chart' ? { diagramtype: variant } : { rendertype: variant })),
    ...keys,
  }
}
/** One look for all that is filled in: what is typed, remarks of several lines, and what is chosen. */
export const fieldsToFill = (typed: TemplateField, remark: TemplateField, chosen: TemplateField): TemplateField[] => [
  ...(['string', 'integer', 'long', 'decimal', 'bigdecimal'] as const).map((kind) => view(kind, typed)),
  view('description', { multiLine: true, ...remark }),
  ...(['datetime', 'date', 'time'] as const).map((kind) => view(kind, chosen)),
  ...pickerLookups.map((lookuptype) => view('picker', { lookuptype, ...chosen })),
]
/** One slot: its position, what draws it, and the rest. */
export const slot = (position: number, kind: Kind, keys: TemplateField = {}): TemplateField => ({
  position: String(position),
  ...view(kind, keys),
})
const at =
  (side: Side) =>
  (position: number, kind: Kind, keys: TemplateField = {}) =>
    slot(position, kind, { side, ...keys })
export const top = at('top')
export const left = at('left')
export const right = at('right')
export const bottom = at('bottom')
export const background = at('background')
/** A body cell that shares its line (two to a line unless rowItemCount says otherwise). */
export const cell = at('body')
/** A body cell with a line of its own. */
export const line = (position: number, kind: Kind, keys: TemplateField = {}) =>
  cell(position, kind, { rowItemCount: 1, ...keys })
