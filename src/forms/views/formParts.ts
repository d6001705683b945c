import { switchItems } from '@/controls/field'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isEmpty } from '@/core/values'
import { getWidgetDV, mergeWidget, type WidgetTemplate } from '@/themes'

/** The template that draws the form. An indicator's method brings its own. */
export const templateOf = ({ methodWidget, widget }: ScreenConfig): WidgetTemplate =>
  (isEmpty(methodWidget) ? widget : methodWidget) ?? {}

const shownOnly = ['RenderText', 'RenderButton', 'RenderGroupFields', 'ProcessDtl', null]

/**
 * The fields of a form, a group or a row in the look of their template. Where others have their places there, what is filled
 * in needs one of its own: else it would become a heading or a picture, or would not be drawn at all.
 */
export const inTemplate = (template: WidgetTemplate, fields: FieldMeta[], config: ScreenConfig): FieldMeta[] => {
  const isPlaced = fields.some(({ themepositionno }) => !isEmpty(themepositionno))
  const isFilledIn = (field: FieldMeta) =>
    config.actiontype !== 'view' && !shownOnly.includes(switchItems(field, config))
  const fits = (field: FieldMeta, changed: FieldMeta) => {
    const control = switchItems(changed, config)
    const staysSame = control === switchItems(field, config)
    return isFilledIn(field) ? staysSame && !isPlaced : staysSame || control !== 'RenderImage'
  }
  const drawn = mergeWidget(template, fields, config, fits).filter(({ paramrealpath }) => !isEmpty(paramrealpath))
  const paths = new Set(drawn.map(({ paramrealpath }) => paramrealpath))
  return [...drawn, ...fields.filter((field) => !paths.has(field.paramrealpath) && isFilledIn(field))]
}

export interface FormParts {
  fields: FieldMeta[]
  /** Fields that stay in reach below the others. */
  atFoot: FieldMeta[]
  save?: FieldMeta
  print?: FieldMeta
  /** Buttons that float over the form. */
  floating: FieldMeta[]
}

const floats = ({ datatype, rendertype }: FieldMeta) => datatype === 'button' && rendertype === 'floatingActionButton'

/** The size and place of a save button are the form's matter, unless a template asks for something else. */
const saveRecord = (field: FieldMeta, config: ScreenConfig): FieldMeta => ({
  ...field,
  containerStyle: undefined,
  ...(config.widget?.saveButtonStyle && { ...config.widget.saveButtonStyle, ...config.jsonConfig?.saveButtonStyle }),
  ...templateOf(config).saveButtonStyle,
})

/** What a form shows of itself: its own fields, dressed by its template. Those of groups are drawn with their group. */
export const formParts = (config: ScreenConfig): FormParts => {
  const own = asList<FieldMeta>(config.showFields).filter(({ paramrealpath }) => !paramrealpath?.includes('.'))
  const drawn = inTemplate(templateOf(config), own, config)
  const named = (path: string) => drawn.find(({ paramrealpath }) => paramrealpath === path)
  const save = named('savebutton_sys')
  const print = named('savebutton_sys2')
  const fields = drawn.filter((field) => field !== save && field !== print)
  const { fieldsAtFoot, showFields } = templateOf(config)
  const isAtFoot = ({ position }: FieldMeta) =>
    !!fieldsAtFoot && !!showFields?.some((slot) => slot.position === position)
  return {
    fields: fields.filter((field) => !floats(field) && !isAtFoot(field)),
    atFoot: fields.filter((field) => !floats(field) && isAtFoot(field)),
    save: save && saveRecord(save, config),
    print: print && { ...print, containerStyle: undefined },
    floating: fields.filter(floats),
  }
}

/** Per cent of the width that a field takes. The list template of a row group knows better than its field. */
export const cellWidth = (field: FieldMeta): number => {
  const isRows = field.datatype === 'group' && field.recordtype === 'rows'
  const own = isRows ? getWidgetDV(field.dtlthemecode, field).columnwidth : undefined
  const percent = Number.parseFloat(String(own ?? field.columnwidth))
  return percent > 0 ? Math.min(100, percent) : 100
}
