import type { Dict, ScreenConfig } from '@/core/types'
import { equals, isBlank, isEmpty } from '@/core/values'
import { nameIn } from './config/getDataCriteria'
import { askedBy, givenTo, hasField, namedBy, recordMeant } from './origin'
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
  /** With it, these fields are the record's own after all when the server tells no id, or this one, which is the row's. */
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

/** The record that a form is opened for. The form begins with its id, and with no other. */
export const targetFor = (config: ProcessConfig, raw: Dict, opening: FormOpening): FormTarget => {
  const { actiontype, data, checkListParams, getDataProcessCode, getDataProcessParam: call } = config
  const { isNextRecord } = opening.item
  const idName = nameIn(call.criteria ?? {}, 'id')
  const made = checkListParams?.trgrecordid
  // What is filled in for a request is made once, and from then on changed by the same form, if that can show it.
  if (!isEmpty(made) && getDataProcessCode) {
    data.id = made
    call.criteria = { ...call.criteria, [idName]: equals(made) }
    return targetOf(made)
  }
  const asked = askedBy(raw, config)
  const { id, notOwn, rowId } = recordMeant(config, asked, opening)
  const isNew = actiontype === 'insert' || isNextRecord || !isEmpty(made)
  // A new record can be filled from the one that is meant, which is still asked for.
  if (actiontype === 'insert') delete data.id
  else if (!isNew && !isEmpty(id)) data.id = id
  else if (!isEmpty(data.id)) {
    data.id = ''
    if (call.criteria?.[idName]) call.criteria[idName] = equals('')
  }
  const isAsked = !!getDataProcessCode && namedBy(config, asked)
  // The server has neither the next one of a series, unless that is filled from another, nor what a request still waits for.
  const isNowhere = isNextRecord ? actiontype !== 'insert' || !isAsked : checkListParams && !isAsked
  if (isNowhere) config.getDataProcessCode = undefined
  // Filled from no other, it begins with what the row has.
  if (isNew) return { is: 'new', id: made, notOwn: isEmpty(id) ? undefined : notOwn }
  // Without a place for an id, a form only begins with the data of its user.
  const isOptional = isAsked === 'always' && !hasField(config, keyOf(config))
  return { ...(isAsked ? { is: 'stored', id } : targetOf(id)), notOwn, rowId, isOptional }
}

/** The server should have the record, and is asked for it. */
export const isReadable = ({ store, target, config }: FormSession): boolean =>
  store ? !!store.read : !!config.getDataProcessCode && target.is === 'stored'

/** Servers leave out what is empty: there, a record must not get what the row of another one has. */
export const forgetRow = ({ config: { data }, target: { notOwn = [], rowId } }: FormSession, { id }: Dict) => {
  if (rowId !== undefined && (isEmpty(id) || String(id) === String(rowId))) return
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
    // Not all servers name a form in its own description.
    actionmetadataid: isBlank(config.metadataid) ? opening?.item.actionmetadataid : config.metadataid,
    mainmetadataid: config.mainmetadataid,
    checkListParams: isBlank(entry) ? undefined : entry,
    isNextRecord: !isFound,
    showsStatuses: undefined,
    followsCorrection: opening?.item.followsCorrection || isCorrection,
  }
  // A pattern from which it was filled is asked for again.
  const isFilled = config.actiontype === 'insert' && !!config.getDataProcessCode
  return { ...opening, item, json, ...(isFilled && { criteriaDefault: config.getDataProcessParam.criteria }) }
}
