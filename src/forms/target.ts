import { fieldPath } from '@/controls/field'
import type { Dict, MenuItem, ScreenConfig } from '@/core/types'
import { asList, equals, isBlank, isEmpty, lower, oneOrMore, readPath } from '@/core/values'
import { handedOver, linkedRow, workspaceMappings, workspaceValues } from '@/dataview/criteria'
import { nameIn, rowsOpenedFor } from './config/getDataCriteria'
import type { FormSession } from './session'
import type { FormOpening, ProcessConfig } from './types'

// What opens a form says which record it is for. That is worked out here once, and reading, saving, the question before a second
// save and the next record of a series go by it.

/**
 * "stored": the server has it. "new": every save adds one. "unknown": the form is for new and for stored records, and nobody has
 * named one, or there is none yet.
 */
export interface FormTarget {
  is: 'stored' | 'new' | 'unknown'
  /** What the server knows it by; for a new one, another that it would stand beside. */
  id?: unknown
  /** Fields that show what the row has from which the form was opened, and which is of another kind. */
  notOwn?: string[]
  /** The row's id. They are its own after all when the server tells this one. */
  rowId?: unknown
  /** What is read can only fill in a new record. When the server refuses it, there is nothing to fill in. */
  isOptional?: boolean
}

/** Where a record has its id. */
export const keyOf = ({ metaValueId }: ScreenConfig): string => metaValueId || 'id'

export const targetOf = (id: unknown): FormTarget => (isEmpty(id) ? { is: 'unknown' } : { is: 'stored', id })

/**
 * Whether a save adds a record. A form with an empty field for the id has no stored record; scripts make a new record of a stored
 * one by taking its id away.
 */
export const addsRecord = ({ is, id }: FormTarget, config: ScreenConfig, data: Dict): boolean => {
  const key = keyOf(config)
  return is === 'new' || (isEmpty(data[key]) && (is === 'stored' ? !isEmpty(id) : hasField(config, key)))
}

const hasField = ({ attrLink }: ScreenConfig, path: string) =>
  asList(attrLink).some((field) => fieldPath(field) === path)

/** From which members of its row a link, a button or the workspace around the form has given something, by the form's names. */
const sourcesOf = (item: MenuItem): Map<string, string> => {
  const link = isEmpty(item.srcparam) ? [] : [[item.trgparam, item.srcparam]]
  const button = oneOrMore(item.meta_dm_transfer_process_mobile)
    .filter(({ id }) => !isEmpty(id))
    .map(({ inputparampath, viewfieldpath }) => [inputparampath, viewfieldpath])
  const pairs = [...link, ...button, ...workspaceMappings(item, item.actionmetadataid)]
  return new Map(pairs.map(([name, source]) => [lower(name), lower(source)]))
}

/** Lists hand their whole row over, also to a workspace or with a status. */
const isOfRow = ({ linkmetadataid, actionmetadataidws, wfmstatusid }: MenuItem) =>
  ![linkmetadataid, actionmetadataidws, wfmstatusid].every(isBlank)

/**
 * The values with which a form begins. After a correction the next record has only those that were named: the others are about
 * that row.
 */
export const givenTo = (item: MenuItem, json?: Dict | null): Dict => {
  const given = { ...linkedRow(json), ...workspaceValues(item, json, item.actionmetadataid) }
  // Without an id it is no row: a list has given what its workspace names.
  if (!item.followsCorrection || !isOfRow(item) || given.id === undefined) return given
  const names = [...sourcesOf(item).keys(), ...Object.keys(json?.stateCriteria ?? {})]
  return handedOver(
    {},
    names.map((name) => [name, readPath(given, name)]),
  )
}

/** What the metadata asks for the record by: its names for that, and the members that give it. Each list can have its own. */
const questionOf = (raw: Dict, { mainmetadataid }: ProcessConfig): Map<string, string> => {
  const ofList = oneOrMore(raw.get_bp_code_multi).filter(
    (entry) => String(entry.mainmetadataid) === String(mainmetadataid),
  )
  const entries = [...ofList, ...oneOrMore(raw.meta_process_default_get), ...oneOrMore(raw.get_bp_code2)]
  return new Map(
    entries.map((entry) => [
      lower(entry.parampath ?? entry.inputparampath),
      lower(entry.fieldpath ?? entry.viewfieldpath),
    ]),
  )
}

/**
 * Whether the record is asked for by something: by what was given, or only by what is always asked for, such as the user. What a
 * link adds to the question does not count; without one, the server knows.
 */
const namedBy = (config: ProcessConfig, question: Map<string, string>): 'given' | 'always' | false => {
  const { getDataProcessParam, data, actiontype } = config
  const { processid, criteria = {}, ...more } = getDataProcessParam
  const all = Object.keys(criteria)
  if (!isBlank(more) || !all.length) return 'given'
  const own = all.filter((name) => question.has(lower(name)))
  const names = own.length ? own : all
  const said = (name: string) =>
    [data[lower(name)], ...asList<Dict>(criteria[name] as Dict).map(({ operand }) => operand)].filter(
      (value) => !isEmpty(value),
    )
  if (!isEmpty(actiontype)) return names.some((name) => said(name).length) && 'given'
  // The form is for new records, too: the user or a type that is always asked for beside the id names none, and neither does the
  // name of a member, which is asked for where that has no value.
  const sourceOf = (name: string) => question.get(lower(name)) ?? ''
  const isGiven = (name: string) =>
    rowsOpenedFor(data).some((row) => !isEmpty(row[lower(name)]) || !isEmpty(row[sourceOf(name)]))
  if (names.some(isGiven)) return 'given'
  if (!names.every((name) => said(name).some((value) => value !== sourceOf(name)))) return false
  return names.some((name) => sourceOf(name) === 'id') ? 'given' : 'always'
}

/**
 * The id that the form was opened with. That of a row counts only as long as the form is for the same kind of record: a bill that
 * opens from an order gets the order's id as "orderid", and has none itself. Where it is asked for by that, the server tells its id.
 * `isOther`: the row names a record of another kind, as an order its customer. `isUnsure`: that shows when the server tells
 * the id.
 */
const idGiven = (config: ProcessConfig, question: Map<string, string>, sources: Map<string, string>) => {
  const { data, actiontype, getDataProcessCode } = config
  if (!sources.size) return { id: data.id }
  if (sources.has('id')) return { id: data.id, isOther: sources.get('id') !== 'id' }
  const asked = question.get('id')
  if (asked && sources.has(asked)) return { id: data[asked], isOther: sources.get(asked) !== 'id' }
  // A form that has no place for an id of its own is about the row's record: an approval, which shows the order. So is one that
  // makes no new records, unless it asks for its own by something else.
  const isAboutRow = [...sources.values()].includes('id')
  const hasId = hasField(config, 'id')
  const belongs = hasId && [...sources].some(([name, source]) => source === 'id' && hasField(config, name))
  const mayAdd = !['update', 'view'].includes(actiontype)
  const asksOtherwise = !!getDataProcessCode && !asked
  const isOther = belongs ? mayAdd || asksOtherwise : asksOtherwise && !isAboutRow
  const isUnsure = hasId && asksOtherwise && !isOther
  // Where the server has none yet, a new one must not take the row's id.
  return { id: isOther || (mayAdd && asksOtherwise) ? undefined : data.id, isOther: isOther || isUnsure, isUnsure }
}

/** The record that a form is opened for. The form begins with its id, and with no other. */
export const targetFor = (config: ProcessConfig, raw: Dict, { item, json }: FormOpening): FormTarget => {
  const { actiontype, data, checkListParams, getDataProcessCode, getDataProcessParam: call } = config
  const question = questionOf(raw, config)
  const idName = nameIn(call.criteria ?? {}, 'id')
  const made = checkListParams?.trgrecordid
  // What is filled in for a request is made once, and from then on changed by the same form, if that can show it.
  if (!isEmpty(made) && getDataProcessCode) {
    data.id = made
    call.criteria = { ...call.criteria, [idName]: equals(made) }
    return targetOf(made)
  }
  const isNew = actiontype === 'insert' || item.isNextRecord || !isEmpty(made)
  const sources = sourcesOf(item)
  const given = idGiven(config, question, sources)
  const id = isNew ? undefined : given.id
  // A new record that is filled from no other begins with what the row has.
  const isOther = given.isOther && (!isNew || !isEmpty(given.id))
  const isRows = (name: string) => name !== 'id' && !sources.has(name) && hasField(config, name)
  const notOwn = isOther ? Object.keys(json ?? {}).filter(isRows) : undefined
  const rowId = given.isUnsure ? json?.id : undefined
  if (actiontype === 'insert') {
    // It can be filled from the one that it was opened from.
    delete data.id
  } else if (!isEmpty(id)) data.id = id
  else if (!isEmpty(data.id)) {
    data.id = ''
    if (call.criteria?.[idName]) call.criteria[idName] = equals('')
  }
  const isAsked = !!getDataProcessCode && namedBy(config, question)
  // The form has no place for the id of a stored one.
  const isOptional = isAsked === 'always' && !hasField(config, keyOf(config))
  // The next one of a series, or what has not been filled in for a request yet, is nowhere.
  const isNowhere = item.isNextRecord ? actiontype !== 'insert' || !isAsked : checkListParams && !isAsked
  if (isNowhere) config.getDataProcessCode = undefined
  if (isNew) return { is: 'new', id: made, notOwn }
  return { ...(isAsked ? { is: 'stored', id } : targetOf(id)), notOwn, rowId, isOptional }
}

/** The server should have the record, and is asked for it. */
export const isReadable = ({ store, target, config }: FormSession): boolean =>
  store ? !!store.read : !!config.getDataProcessCode && target.is === 'stored'

/** Servers leave out what is empty: there, a record must not get what the row of another one has. */
export const forgetRow = ({ config: { data }, target: { notOwn = [], rowId } }: FormSession, { id }: Dict) => {
  if (!isEmpty(rowId) && (isEmpty(id) || String(id) === String(rowId))) return
  for (const name of notOwn) {
    data[name] = ''
    delete data[`${name}combo`]
  }
}

/** The answer says which record it is. A new one can be filled from another: it must not be saved over that. */
export const takeAnswer = (form: FormSession, data: Dict, isNothing: boolean) => {
  const { target, config } = form
  if (target.is === 'new') {
    delete data.id
    return
  }
  const key = keyOf(config)
  if (isEmpty(data[key]) && !isEmpty(target.id)) data[key] = target.id
  const isKnown = !isNothing && target.is === 'stored'
  const { isOptional } = target
  form.target = isKnown ? { is: 'stored', id: data[key] } : { ...targetOf(data[key]), isOptional }
}

/** What the next record of a series is opened with: as the one before, but for what is about that one. */
export const nextOpening = ({ config, opening, target, hasCreated }: FormSession): FormOpening => {
  const { trgrecordid, ...entry } = config.checkListParams ?? {}
  const { setrowwfmstatus, workFlowBtns, ...json } = opening?.json ?? {}
  // An update form that has found its record by itself, such as that of its user, finds it again.
  const isGiven = ![givenTo(opening?.item ?? {}, json), opening?.criteriaDefault].every(isBlank)
  const isFound = config.actiontype === 'update' && target.is === 'stored' && !isGiven
  const canCorrect = config.actiontype === 'update' || hasField(config, keyOf(config))
  const isCorrection = canCorrect && target.is === 'stored' && !hasCreated
  const item = {
    ...opening?.item,
    actionmetadataid: config.metadataid,
    mainmetadataid: config.mainmetadataid,
    checkListParams: isBlank(entry) ? undefined : entry,
    isNextRecord: !isFound,
    followsCorrection: opening?.item.followsCorrection || isCorrection,
  }
  // A pattern from which it was filled is asked for again.
  const isFilled = config.actiontype === 'insert' && !!config.getDataProcessCode
  return { ...opening, item, json, ...(isFilled && { criteriaDefault: config.getDataProcessParam.criteria }) }
}
