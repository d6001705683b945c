import type { FieldMeta } from '@/core/types'
import { asList, isOn } from '@/core/values'
import type { FieldPlace } from './place'

const byPath = new WeakMap<object, Map<string | undefined, FieldMeta>>()

/** The fields among which the place has its own. Filters and cells of a grid can be called like columns and fields. */
const fieldsAround = (place: FieldPlace): unknown[] => {
  const config = place.config()
  if (place.kind === 'kpi') return []
  if (place.kind === 'criteria') return [config?.Criteria, config?.CriteriaAdvanced]
  return [isOn(config?.isDataView) ? config?.ShowColumn : config?.showFields]
}

const pathsOf = (fields: object) => {
  let paths = byPath.get(fields)
  if (!paths) {
    paths = new Map(
      asList<FieldMeta>(fields as FieldMeta[])
        .map((each) => [each?.paramrealpath, each] as const)
        .reverse(),
    )
    byPath.set(fields, paths)
  }
  return paths
}

/**
 * The screen's own field of this path. A template may have turned the field into a plain text: how its value is
 * written, and which file was just picked for it, only the screen's field knows.
 */
export const ownField = (field: FieldMeta, place: FieldPlace): FieldMeta => {
  for (const fields of fieldsAround(place)) {
    const own = fields && pathsOf(fields).get(field.paramrealpath)
    if (own) return own
  }
  return field
}
