import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isEmpty, isObject, lower } from '@/core/values'
import { fieldPath, type RecordPlace, recordPlace, writeValues } from './place'

/** Stands for a criterion that the user emptied: an empty one alone would reload nothing. */
export const clearMark = 'clearButtonPressed11'

const criteriaOf = (config: ScreenConfig): FieldMeta[] => [
  ...asList<FieldMeta>(config.Criteria),
  ...asList<FieldMeta>(config.CriteriaAdvanced),
]

/** A chosen row as a criterion holds it: the row's own members and what fields know it by. */
const wholeRow = (row: Dict): Dict => ({ ...row.rowdata, ...row })

/** The criteria as fields see them: value by path, the chosen row or rows beside it. */
const valuesOf = (config: ScreenConfig) => {
  const values: Dict = {}
  for (const criterion of criteriaOf(config)) {
    const value = criterion.defaultvalue
    if (isEmpty(value) || value === clearMark) continue
    const path = fieldPath(criterion)
    const id = Array.isArray(value) ? value.map((row) => row.id).join(',') : isObject(value) ? value.id : value
    writeValues(values, isObject(value) ? { [path]: id, [`${path}combo`]: value } : { [path]: id })
  }
  return values
}

/** Tells the lookups that depend on a criterion what it holds now. */
const noteValue = (config: ScreenConfig, path: string, value: unknown) => {
  const following = asList<Dict>(config.LookupParamConfig).filter(({ parampath }) => lower(parampath) === path)
  for (const parameter of following) parameter.value = value
  return following.map(({ fieldpath }) => lower(fieldpath))
}

/** What depends on a criterion was chosen among the rows that its old value offered: it goes with that. */
const emptyFollowers = (config: ScreenConfig, followers: string[]) => {
  for (const criterion of criteriaOf(config)) {
    const path = fieldPath(criterion)
    if (![path, lower(criterion.parampath)].some((own) => followers.includes(own))) continue
    if (isEmpty(criterion.defaultvalue) || criterion.defaultvalue === clearMark) continue
    criterion.defaultvalue = clearMark
    emptyFollowers(config, noteValue(config, path, ''))
  }
}

/**
 * The filter of a list. What the user chooses is written into the config's own criteria, since fields may be drawn
 * from copies of them; then `changed` gets the criterion and its new value, or `clearMark`.
 */
export const criteriaPlace = (
  config: ScreenConfig,
  changed: (value: unknown, criterion: FieldMeta) => unknown,
  members: Partial<RecordPlace> = {},
): RecordPlace => {
  const place = recordPlace(
    {},
    {
      kind: 'criteria',
      record: () => valuesOf(config),
      config: () => config,
      // A button has no value to look for: taken for a change, it would empty its criterion.
      press: () => undefined,
      commit: async (field, values) => {
        const path = fieldPath(field)
        const row = values[`${path}combo`]
        const chosen = Array.isArray(row) ? row.map(wholeRow) : isObject(row) ? wholeRow(row) : values[path]
        const value = isEmpty(chosen) ? clearMark : chosen
        const own = criteriaOf(config).filter(
          (criterion) => fieldPath(criterion) === path && String(criterion.id) === String(field.id),
        )
        const isOther = valuesOf(config)[path] !== values[path]
        for (const criterion of own) criterion.defaultvalue = value
        const followers = noteValue(config, path, values[path]).filter((follower) => follower !== path)
        if (isOther) emptyFollowers(config, followers)
        place.publish()
        await changed(value, own[0] ?? field)
        place.publish()
      },
      ...members,
    },
  )
  return place
}
