import { fieldPath } from '@/controls/field'
import type { Dict, MenuItem, ScreenConfig } from '@/core/types'
import { asList, isBlank, isEmpty, lower, oneOrMore, readPath } from '@/core/values'
import { handedOver, linkedRow, workspaceMappings, workspaceValues } from '@/dataview/criteria'
import { rowsOpenedFor } from './config/getDataCriteria'
import type { FormTarget } from './target'
import type { FormOpening, ProcessConfig } from './types'

// Where a form is opened says which record is meant: by what a link gives, and by what the metadata asks the server for.

/** By its name, the member that a value comes from: a bill gets its "orderid" from the "id" of an order. */
type Sources = Map<string, string>

const sourcesOf = (pairs: unknown[][]): Sources => new Map(pairs.map(([name, source]) => [lower(name), lower(source)]))

/** What a link, a button or the workspace around the form gives of the row. */
const givenBy = (item: MenuItem): Sources => {
  const link = isEmpty(item.srcparam) ? [] : [[item.trgparam, item.srcparam]]
  const button = oneOrMore(item.meta_dm_transfer_process_mobile)
    .filter(({ id }) => !isEmpty(id))
    .map(({ inputparampath, viewfieldpath }) => [inputparampath, viewfieldpath])
  return sourcesOf([...link, ...button, ...workspaceMappings(item, item.actionmetadataid)])
}

/** What the metadata asks for the record by. Each list can have its own. */
export const askedBy = (raw: Dict, { mainmetadataid }: ProcessConfig): Sources => {
  const isOfList = (entry: Dict) => String(entry.mainmetadataid) === String(mainmetadataid)
  const ofList = oneOrMore(raw.get_bp_code_multi).filter(isOfList)
  const entries = [...ofList, ...oneOrMore(raw.meta_process_default_get), ...oneOrMore(raw.get_bp_code2)]
  return sourcesOf(entries.map((each) => [each.parampath ?? each.inputparampath, each.fieldpath ?? each.viewfieldpath]))
}

export const hasField = ({ attrLink }: ScreenConfig, path: string) =>
  asList(attrLink).some((field) => fieldPath(field) === path)

type Meant = Pick<FormTarget, 'id' | 'notOwn' | 'rowId'>

/** The record that is meant. Each way to open a form has its case, told by the row of an order; the first that fits counts. */
export const recordMeant = (config: ProcessConfig, asked: Sources, { item, json }: FormOpening): Meant => {
  const { data, actiontype, getDataProcessCode } = config
  const given = givenBy(item)
  // A form can have a word of its own for its id.
  const idName = ['id', asked.get('id')].find((name) => name && given.has(name))
  // What belongs to the row has an id of its own, and a field for that of the row.
  const namesOfRow = [...given.keys()].filter((name) => given.get(name) === 'id')
  const hasId = hasField(config, 'id')
  const belongs = hasId && namesOfRow.some((name) => hasField(config, name))
  const mayAdd = !['update', 'view'].includes(actiontype)
  // The server finds the record by something else than its id, and tells the id.
  const isFound = !!getDataProcessCode && !asked.get('id')
  const notOwn = Object.keys(json ?? {}).filter((name) => name !== 'id' && !given.has(name) && hasField(config, name))

  // Nothing is named: the order. From a menu there is none.
  if (!given.size) return { id: data.id }
  // An id is named: the order, or its customer.
  if (idName) return { id: data[idName], notOwn: given.get(idName) === 'id' ? undefined : notOwn }
  // Something else is named, by which nothing is found: a new bill of the order, else the order.
  if (!isFound) return belongs && mayAdd ? { notOwn } : { id: data.id }
  // Found by the customer: the customer.
  if (!namesOfRow.length) return { notOwn }
  // Found by the order: its bill, or a part of the order, which has no id.
  if (belongs) return { notOwn, rowId: '' }
  // The same without a field for the order: the order or its bill, whose id the server tells. A new one must not take the order's.
  const id = mayAdd ? undefined : data.id
  // An approval has no place for an id, and shows the order.
  return hasId ? { id, notOwn, rowId: data.id } : { id }
}

/**
 * Whether the record is asked for by something: by what was given, or only by what is always asked for, such as the user. What a
 * link adds to the question does not count; without one, the server knows.
 */
export const namedBy = (config: ProcessConfig, asked: Sources): 'given' | 'always' | false => {
  const { getDataProcessParam, data, actiontype } = config
  const { processid, criteria = {}, ...more } = getDataProcessParam
  const all = Object.keys(criteria)
  if (!isBlank(more) || !all.length) return 'given'
  const own = all.filter((name) => asked.has(lower(name)))
  const names = own.length ? own : all
  const operands = (name: string) => asList<Dict>(criteria[name] as Dict).map(({ operand }) => operand)
  const isSaid = (name: string, but?: string) =>
    [data[lower(name)], ...operands(name)].some((value) => !isEmpty(value) && value !== but)
  if (!isEmpty(actiontype)) return names.some((name) => isSaid(name)) && 'given'
  // The form is for new records, too: the user or a type that is always asked for beside the id names none, and neither does the
  // name of a member, which is asked for where that has no value.
  const sourceOf = (name: string) => asked.get(lower(name)) ?? ''
  const members = names.flatMap((name) => [lower(name), sourceOf(name)])
  if (rowsOpenedFor(data).some((row) => members.some((name) => !isEmpty(row[name])))) return 'given'
  if (!names.every((name) => isSaid(name, sourceOf(name)))) return false
  return names.some((name) => sourceOf(name) === 'id') ? 'given' : 'always'
}

/** What a form begins with. After a correction the next record has only what was named: the rest is about that row. */
export const givenTo = (item: MenuItem, json?: Dict | null): Dict => {
  const given = { ...linkedRow(json), ...workspaceValues(item, json, item.actionmetadataid) }
  // Lists hand their whole row over, also to a workspace or with a status. Without an id it is only what their workspace names.
  const isOfList = ![item.linkmetadataid, item.actionmetadataidws, item.wfmstatusid].every(isBlank)
  if (!item.followsCorrection || !isOfList || given.id === undefined) return given
  const names = [...givenBy(item).keys(), ...Object.keys(json?.stateCriteria ?? {})]
  const named = names.map((name): [string, unknown] => [name, readPath(given, name)])
  return handedOver({}, named)
}
