import type { FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isOn } from '@/core/values'

const byPath = new WeakMap<object, Map<string | undefined, FieldMeta>>()
/**
 * The screen's own field of this path. A template may have turned the field into a plain text: how its value is
 * written, and which file was just picked for it, only the screen's field knows.
 */
export const ownField = (field: FieldMeta, config: ScreenConfig | undefined): FieldMeta => {
  const fields = isOn(config?.isDataView) ? config?.ShowColumn : config?.showFields
  if (!fields) return field
  let paths = byPath.get(fields)
  if (!paths) {
    paths = new Map(
      asList<FieldMeta>(fields)
        .map((each) => [each?.paramrealpath, each] as const)
        .reverse(),
    )
    byPath.set(fields, paths)
  }
  return paths.get(field.paramrealpath) ?? field
}
