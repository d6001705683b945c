import { clearMark } from '@/controls/field'
import { getDefaultValue } from '@/core/display'
import { globValue } from '@/core/globValue'
import type { CriteriaMap, Criterion, Dict, FieldMeta, MenuItem } from '@/core/types'
import {
  asList,
  deepCopy,
  isBlank,
  isEmpty,
  isObject,
  isSaid,
  isUnsafeKey,
  lower,
  oneOrMore,
  recordsIn,
  writePath,
} from '@/core/values'
import type { DataViewConfig } from './types'

/** As a text: a 0 that is a number would ask for nothing. */
const equal = (operand: unknown): Criterion => ({ operator: '=', operand: isSaid(operand) ? String(operand) : '' })
/** One condition stands under its number; of several, which come as a list, any will do. */
const criterionOf = (conditions: Criterion[]) => (conditions.length > 1 ? conditions : { 0: conditions[0] })

/** What a filter's value asks for: a text, the id of a chosen row, or several of these. */
export const operandsOf = (value: unknown): string[] => {
  if (Array.isArray(value)) return value.flatMap(operandsOf)
  if (isObject(value)) return operandsOf(value.id)
  return isBlank(value) || value === clearMark ? [] : [String(value)]
}

/** The user sees only some rows of the list. */
export const isNarrowed = ({ Criteria, CriteriaAdvanced }: DataViewConfig) =>
  [...asList(Criteria), ...asList(CriteriaAdvanced)].some(({ defaultvalue }) => operandsOf(defaultvalue).length)

/** It finds what contains its text. */
export const isSearched = ({ lookuptype, datatype }: FieldMeta) =>
  isEmpty(lookuptype) && (datatype === 'string' || datatype === 'text')

const plainConditions = (field: FieldMeta) =>
  operandsOf(field.defaultvalue).map((operand) =>
    // Blanks around it came along when it was pasted, or completed by a phone's keyboard.
    isSearched(field) ? { operator: 'LIKE', operand: `%${operand.trim()}%` } : equal(operand),
  )

/** Filters of the panel ask for exactly their value. Where several rows can be ticked, any of these will do. */
const panelConditions = (field: FieldMeta) => {
  const ticked = asList<Dict>(field.lookupdata).filter(({ checked }) => Number(checked) === 1 || checked === 'true')
  const values = ticked.length ? ticked.map((row) => row[lower(field.valuefield)]) : field.defaultvalue
  return operandsOf(values).map((operand) => equal(isSearched(field) ? operand.trim() : operand))
}

/** The filters of a list, each with the name that the server knows it by and what it asks for. */
const filtersOf = ({ Criteria, CriteriaAdvanced }: DataViewConfig) => [
  ...asList(Criteria).map((field) => ({
    field,
    key: lower(field.trgaliasname || field.fieldpath),
    conditions: plainConditions(field),
  })),
  ...asList(CriteriaAdvanced).map((field) => ({
    field,
    key: lower(field.fieldpath),
    conditions: panelConditions(field),
  })),
]

const filterCriteria = (config: DataViewConfig, counts: (field: FieldMeta) => boolean): CriteriaMap => {
  const asking = filtersOf(config).filter(({ field, conditions }) => counts(field) && conditions.length)
  return Object.fromEntries(asking.map(({ key, conditions }) => [key, criterionOf(conditions)]))
}

/** Criteria as callers give them: whole ones, or a plain value that a member has to equal. */
const givenCriteria = (given: CriteriaMap | Dict | undefined | null): CriteriaMap => {
  const criteria: CriteriaMap = {}
  for (const [key, value] of Object.entries(isObject(given) ? given : {})) {
    if (isUnsafeKey(key)) continue
    if (!isObject(value)) criteria[lower(key)] = criterionOf([equal(value)])
    else if (!isEmpty((value as Dict<Criterion>)[0]?.operand)) criteria[lower(key)] = value
  }
  return criteria
}

const isInnerLevel = (criteria: CriteriaMap) => {
  const parent = (criteria.parentid as Dict<Criterion> | undefined)?.[0]
  return !!parent && parent.operator !== 'IS NULL'
}

const isInWorkspace = (item: MenuItem | undefined) => !isBlank(item?.actionmetadataidws)

/** The row with which a workspace was opened. A section of a page has none, the tab around the page has. */
const rowAround = (item: MenuItem | undefined, own: Dict | null | undefined): Dict | null | undefined =>
  isBlank(own) ? item?.selectedItem : own

/**
 * A row as the screen calls it that opens from it. What is handed over by name counts more than the row's own members: on the
 * way from an order to its customer, the order's id is none of the customer's.
 */
export const handedOver = (row: Dict | null | undefined, named: [path: string, value: unknown][]): Dict => {
  const copy = deepCopy({ ...row })
  for (const [path, value] of named) writePath(copy, path, value)
  return copy
}

/** The same for a row that brings along what its link has named. */
export const linkedRow = (row: Dict | null | undefined): Dict => {
  const { stateCriteria, ...own } = row ?? {}
  const named = Object.entries<Dict>(stateCriteria ?? {})
  return handedOver(
    own,
    named.map(([path, conditions]) => [path, conditions[0]?.operand]),
  )
}

/** What a workspace gives to a list or form in it: under which name, and from which member of the row with which it was opened. */
export const workspaceMappings = (item: MenuItem | undefined, target: unknown): [name: string, source: string][] => {
  if (!isInWorkspace(item)) return []
  // The first tab is loaded with its workspace, before that is the open one.
  const workspace = item!.wsConfig ?? globValue.wsConfig
  return oneOrMore(workspace?.conf?.meta_workspace_param_map_mobile)
    .filter(({ targetmetaid }) => String(targetmetaid) === String(target))
    .map(({ parampath, fieldpath }) => [lower(parampath), lower(fieldpath)])
}

export const workspaceValues = (item: MenuItem | undefined, own: Dict | null | undefined, target: unknown): Dict => {
  const row = rowAround(item, own)
  if (isBlank(row)) return {}
  const linked = linkedRow(row)
  return Object.fromEntries(workspaceMappings(item, target).map(([name, source]) => [name, linked[source]]))
}

const workspaceCriteria = (config: DataViewConfig, { item, row }: ListOpening, others: CriteriaMap): CriteriaMap => {
  if (config.treeGrid && isInnerLevel(others)) return {}
  const values = Object.entries(workspaceValues(item, row, config.metadataid)).filter(([, value]) => isSaid(value))
  return Object.fromEntries(values.map(([name, value]) => [name, criterionOf([equal(value)])]))
}

type Columns = Partial<Pick<DataViewConfig, 'fullConfig' | 'attrLink' | 'ShowColumn'>>

/** The lower-case names under which a list's rows can have values. Those of indicators stand elsewhere. */
const columnNames = ({ fullConfig, attrLink, ShowColumn }: Columns) => {
  const columns: Dict[] = [
    ...recordsIn(fullConfig?.meta_group_config_mobile),
    ...asList(attrLink),
    ...asList(ShowColumn),
  ]
  return new Set(
    columns.flatMap(({ fieldpath, paramrealpath, trgaliasname }) =>
      [fieldpath, paramrealpath, trgaliasname].map((name) => lower(name)),
    ),
  )
}

/** The row with all its columns, for conditions: servers leave out what it has no value for. */
export const wholeRow = (row: Dict, config: Columns): Dict => ({
  ...Object.fromEntries([...columnNames(config)].map((name) => [name, ''])),
  ...row,
})

/** What a link asks for that led to a workspace is for each list in it that knows such a column. */
const linkCriteria = (config: DataViewConfig, { item, row, criteria }: ListOpening): CriteriaMap => {
  if (!isInWorkspace(item)) return { ...givenCriteria(row?.stateCriteria), ...givenCriteria(criteria) }
  const asked = { ...givenCriteria(rowAround(item, row)?.stateCriteria), ...givenCriteria(criteria) }
  const names = columnNames(config)
  return Object.fromEntries(Object.entries(asked).filter(([name]) => names.has(name)))
}

/** With what a list was opened. */
export interface ListOpening {
  item?: MenuItem
  /** The row that was pressed for it; it may bring `stateCriteria`. */
  row?: Dict | null
  criteria?: CriteriaMap | Dict | null
}

/** What a list was opened for. */
const openedFor = (config: DataViewConfig, opening: ListOpening, defaults: CriteriaMap): CriteriaMap => {
  const opened = linkCriteria(config, opening)
  const mapped = workspaceCriteria(config, opening, { ...defaults, ...opened })
  // Where the workspace says how the list belongs to the row, the row's own id is none of the list's.
  if (!isBlank(mapped)) delete opened.id
  return { ...opened, ...mapped }
}

/**
 * What a list is narrowed to. What the user has chosen (`chosen`) counts more than what the list was opened with, and
 * that more than the defaults of its filters.
 */
export const listCriteria = (
  config: DataViewConfig,
  opening: ListOpening,
  chosen: ReadonlySet<FieldMeta>,
): CriteriaMap => {
  const defaults = filterCriteria(config, () => true)
  return {
    ...defaults,
    ...openedFor(config, opening, defaults),
    ...filterCriteria(config, (field) => chosen.has(field)),
  }
}

/** Filters that begin with "today" mean the new day in a list that was left open overnight, unless the user has set them. */
export const followDays = ({ Criteria, CriteriaAdvanced }: DataViewConfig, chosen: ReadonlySet<FieldMeta>): boolean => {
  let isNew = false
  for (const filter of [...asList(Criteria), ...asList(CriteriaAdvanced)]) {
    const { defaultvalue, givenDefault } = filter
    if (typeof defaultvalue !== 'string' || defaultvalue === '' || chosen.has(filter)) continue
    filter.defaultvalue = String(getDefaultValue(givenDefault) ?? defaultvalue)
    isNew ||= filter.defaultvalue !== defaultvalue
  }
  return isNew
}

/** A filter does not show what it begins with where the list was opened for something else. */
export const emptyOverruled = (config: DataViewConfig, opening: ListOpening) => {
  const opened = openedFor(
    config,
    opening,
    filterCriteria(config, () => true),
  )
  const operands = (conditions: Criterion[]) => conditions.map(({ operand }) => String(operand)).join()
  for (const { field, key, conditions } of filtersOf(config)) {
    if (!opened[key]) continue
    // What the list was opened for stays, also on the next day.
    field.givenDefault = undefined
    if (operands(Object.values(opened[key])) !== operands(conditions)) field.defaultvalue = ''
  }
}
