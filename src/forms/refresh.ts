import { fieldName, fieldPath } from '@/controls/field'
import { LoaderModal } from '@/core/dialogs'
import { longestSilence } from '@/core/turns'
import type { CriteriaMap, Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, copyOfRow, identityOf, isBlank, isEmpty, isRecord } from '@/core/values'
import { fillOver } from '@/expressions'
import { getProcessValue } from '@/session'
import { rowsChanged } from './handlers'
import { askStatuses, readRecord } from './load'
import { comboValueUpdate, findAnew, readZeros, rowFinder } from './lookups/names'
import { noteFollowed } from './lookups/strayChoices'
import { publishData } from './publish'
import { recordText, valueNameOf } from './recordText'
import { appended, recordsOf, rowGroupAt, rowsOf, tidyRows } from './rowGroup'
import { editedRows } from './rows/layers'
import { takeIds, takeIdsOfRemoved } from './save/newRows'
import { type FormSession, formOf } from './session'

/** Replaces the form's record by the answer of a command; without one it stays. */
export const refreshProcessData = async (
  form: FormSession,
  command: string,
  parameters: { criteria?: CriteriaMap },
  data: Dict,
): Promise<void> => {
  for (const conditions of Object.values<Dict>(parameters.criteria ?? {})) {
    const named = data[String(conditions[0]?.operand)]
    if (!isEmpty(named)) conditions[0].operand = named
  }
  LoaderModal.show()
  try {
    const answer = await getProcessValue<Dict>(command, parameters).catch(() => undefined)
    if (!answer || !form.isOpen) return
    form.now.data = answer
    publishData(form)
  } finally {
    LoaderModal.hide()
  }
}

/** What the record can become next may have changed with it. */
const refreshStatuses = async (form: FormSession, record?: Dict) => {
  const { config, opening, lacksStatuses } = form
  if (!opening || (isBlank(config.workFlowBtns) && !lacksStatuses)) return
  const statuses = await askStatuses(opening, record)
  if (!statuses) return
  config.workFlowBtns = statuses
  form.lacksStatuses = false
}

/** Finds the rows behind the record's lookup fields, as far as that has not been done. */
const nameFields = async (form: FormSession, record: Dict, find = rowFinder()) => {
  await comboValueUpdate(form.config, record, find)
  form.isNameless = !!find.hasFailed
}

/** The load text, which can begin with "pay all", runs again. What the user has filled in it leaves alone. */
const workOutAgain = async (form: FormSession, isOwn = (_member: string) => true) => {
  const { config, data } = form
  const { journal } = form.values
  const typed = asList<FieldMeta>(config.attrLink).flatMap((field) => {
    const [path, name] = [fieldPath(field), fieldName(field)]
    const records = isOwn(path.split('.')[0]) ? recordsOf(config, path, data) : []
    const owned = records.map((record) => ({ record, name, owner: record === data ? form.values : identityOf(record) }))
    return owned.filter(({ record, owner }) => journal.isTyped(owner, name, record[name]))
  })
  // In the order in which it was typed: that tells what has come since a choice.
  typed.sort((one, other) => journal.typedAt(one.owner, one.name) - journal.typedAt(other.owner, other.name))
  for (const { owner, name, record } of typed) journal.noteTyped(owner, name, record)
  await rowsChanged(form)
}

/** The same where the load text has asked without a network; gives whether the form has become another by that. */
export const askAgain = async (form: FormSession): Promise<boolean> => {
  const [before, text] = [copyOfRow({ ...form.data }), recordText(form.data)]
  await form.inTurn(() => workOutAgain(form))
  await form.work.ended()
  if (form.lacksAnswers) {
    // Nobody knows more than before: what follows from the user's changes stays as they have seen it.
    for (const [name, value] of Object.entries(before))
      if (recordText(form.data[name]) !== recordText(value)) form.data[name] = value
    publishData(form)
  }
  return recordText(form.data) !== text
}

export const isNothing = (value: unknown) => isEmpty(value) || Number(value) === 0

/**
 * The load text begins with a debt of 0, and the script of a payment works out what is left. Where all else is as it was, that is
 * still true, and stays. Else its user has to look at it before it is saved.
 */
const workOutOver = async (form: FormSession, old: Dict, changed: string[]) => {
  const { turns } = form.values
  const { asked } = turns
  const meanwhile = form.watchUser()
  const texts = Object.fromEntries(Object.entries(old).map(([name, value]) => [name, recordText(value)]))
  await workOutAgain(form, (name) => changed.includes(name))
  const plain = changed.filter((name) => !isRecord(old[valueNameOf(name, old)]))
  const isAsBefore = ([name, value]: [string, unknown]) => plain.includes(name) || recordText(value) === texts[name]
  if (turns.asked !== asked || meanwhile().length || !Object.entries(form.data).every(isAsBefore)) {
    form.undone.push(...plain.filter((name) => !isNothing(old[name]) && isNothing(form.data[name])))
    return
  }
  for (const name of plain) form.data[name] = old[name]
  publishData(form)
}

/**
 * The record as it is by now takes the place of the old one, but for what was changed here. A new record that was filled from
 * another one is the work of its scripts: it takes only what is news there.
 */
const merge = async (form: FormSession, fresh: Dict, before: Dict<string>) => {
  if (!form.isOpen) return
  const { config, data } = form
  // Not sooner: rows of a record that is not shown must not be taken for those of the form.
  tidyRows(config, fresh)
  const isOther = (name: string) => form.isChanged(name, data[name])
  const changed = Object.keys(data).filter((name) => {
    // The row that was chosen goes with its value. That can be another by now.
    const value = valueNameOf(name, data)
    return isOther(value) || (isOther(name) && recordText(fresh[value]) === recordText(data[value]))
  })
  const isNews = (name: string) => before[name] !== form.given.texts[name]
  const made = form.target.is === 'new' ? Object.keys(data).filter((name) => !isNews(valueNameOf(name, data))) : []
  // Rows of another record are not those that were saved here.
  if (!form.isNew) takeIds(form, fresh)
  // Rows that were added before the server had given its own come behind those.
  const keep = (name: string) =>
    form.isUnread && rowGroupAt(config, name) ? appended(fresh[name], ...rowsOf(data[name])) : data[name]
  form.now.data = { ...fresh, ...Object.fromEntries([...made, ...changed].map((name) => [name, keep(name)])) }
  if (!form.isNew) takeIdsOfRemoved(form, fresh)
  const edited = editedRows(form).map(({ ref }) => ref)
  noteFollowed(form, form.data, true, edited)
  // Rows that the load text has filled in before can stand in the record, too.
  if (form.isUnread) fillOver(config)
  form.isUnread = false
  // The list below shows the record as it was, too. A page has its forms read again because it knows of the change.
  if (form.values.isScreen) form.now.refreshwillback = '1'
  const meanwhile = form.watchUser()
  await workOutOver(form, data, changed)
  const own = [...changed, ...meanwhile()]
  form.noteLoaded({ ...form.data, ...Object.fromEntries(own.map((name) => [name, fresh[name]])) })
}

/** The record as it is by now, with what is shown of it. */
const readAgain = async (form: FormSession): Promise<Dict | undefined> => {
  const fresh = await readRecord(form.config)
  if (!fresh || !form.isOpen) return undefined
  readZeros(form.config, fresh)
  await Promise.all([nameFields(form, fresh), refreshStatuses(form, fresh)])
  return fresh
}

/**
 * Reads the form's record again, after another screen may have changed it. What the user has filled in stays. False when
 * there is none, or it could not be read.
 */
export const refreshForm = async (screen: ScreenConfig): Promise<boolean> => {
  const form = formOf(screen)
  // What a script has made a new record of is not the stored one any more, and must not be saved over that.
  if (form.isNew && form.target.is !== 'new') return true
  const asked = form.values.turns.tick()
  const before = form.given.texts
  const reading = readAgain(form)
  // A save waits for it, as for a script: it would undo what was changed elsewhere.
  let timer: ReturnType<typeof setTimeout> | undefined
  const silence = new Promise<void>((done) => {
    timer = setTimeout(done, longestSilence)
  })
  void form.reading.track(() => reading, silence).finally(() => clearTimeout(timer))
  const fresh = await reading
  if (!fresh || !form.isOpen) return false
  // What the scripts of the user's changes are still working out is theirs, too.
  let isOld = false
  await form.inTurn(async () => {
    isOld = asked < form.upToDate
    if (isOld) return
    form.upToDate = asked
    await merge(form, fresh, before)
  })
  return isOld ? refreshForm(screen) : true
}

/** Asks again for the rows behind its choices. */
const completeChoices = async (form: FormSession) => {
  const { data, unfilled } = form
  const isTouched = form.hasUnsaved(data)
  const find = findAnew(form.config)
  // One after the other: the list of a field can follow another field.
  for (const fill of unfilled ?? []) await fill(form, find)
  form.unfilled = find.unfilled
  await nameFields(form, data, find)
  if (!form.isOpen) return
  const meanwhile = form.watchUser()
  const workOut = () => {
    const now = { ...form.data }
    const changed = Object.keys(now).filter((name) => form.isChanged(name, now[name]))
    return unfilled ? workOutAgain(form) : workOutOver(form, now, changed)
  }
  // The scripts that the form begins with have not seen its defaults, and have found no price behind a product.
  if (unfilled || !form.isNameless) await form.inTurn(workOut)
  else publishData(form)
  if (!isTouched && !meanwhile().length) form.noteLoaded(form.data)
}

/** Asks again for what could not be read when the form was opened. */
export const completeForm = async (form: FormSession) => {
  // What comes later is filled in behind the user's back.
  LoaderModal.show(LoaderModal.hide)
  try {
    if (form.isUnread) return void (await refreshForm(form.config))
    if (form.lacksStatuses) await refreshStatuses(form)
    if (form.isNameless) await completeChoices(form)
    else publishData(form)
  } finally {
    LoaderModal.hide()
  }
}
