import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isEmpty, isOn, lower } from '@/core/values'

/** The fields of a row group, each path once. A place that the field itself names counts where it has no other. */
export const getRowItems = (
  group: FieldMeta,
  fields: FieldMeta[] | undefined,
  config?: ScreenConfig | null,
): FieldMeta[] => {
  const groupPath = lower(group.parampath)
  const seen = new Set<string>()
  return asList(fields)
    .filter(({ paramrealpath, parampath }) => {
      if (isEmpty(paramrealpath) || seen.has(paramrealpath!)) return false
      const path = lower(paramrealpath!.includes('.') ? paramrealpath : parampath)
      const belongs = path.includes('.') && path.slice(0, path.lastIndexOf('.')) === groupPath
      if (belongs) seen.add(paramrealpath!)
      return belongs
    })
    .map((field) =>
      isEmpty(field.themepositionno) && !isEmpty(field.widgetposition)
        ? { ...field, themepositionno: field.widgetposition }
        : field,
    )
    .filter((field) => !isOn(config?.showFilterTop) || String(field.themepositionno) !== '10')
}

/** The field of the screen that fills a template's slot; the last one wins. */
export const getPositionItem = (position: string | number, config: ScreenConfig | undefined): FieldMeta | undefined => {
  const isList = isOn(config?.isDataView) && !isOn(config?.isIndicator)
  const fields = isList ? config?.fullConfig?.meta_group_config_mobile : config?.attrLink
  const wanted = String(position)
  return asList<FieldMeta>(fields).findLast(
    (field) => String(field?.themepositionno) === wanted || String(field?.widgetposition) === wanted,
  )
}
