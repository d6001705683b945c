import type { FieldMeta } from '@/core/types'
import { isEmpty } from '@/core/values'
import { complete, getWidgetDV, getWidgets, type WidgetTemplate } from '@/themes'

/** The template of a group: of a form where it is one record, of a list where it has rows. */
export const groupTemplate = (group: FieldMeta): Readonly<WidgetTemplate> => {
  const own = group.jsonConfig?.widgetCode
  const code = String((isEmpty(own) ? group.dtlthemecode : own) ?? '')
  return group.recordtype === 'row' ? getWidgets(code, group) : complete(getWidgetDV(code, group), true)
}
