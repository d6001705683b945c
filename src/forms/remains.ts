import { fieldLabel, fieldPath } from '@/controls/field'
import { spokenIn } from '@/controls/input'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translate, translateWith } from '@/core/language'
import { checkRowsRelationCrud } from '@/core/save'
import type { AttachmentRecord, CommentRecord, Dict, ExpressionState, FieldMeta, MenuItem } from '@/core/types'
import {
  asList,
  identityOf,
  isBlank,
  isEmpty,
  isRecord,
  isRowKey,
  isSameRow,
  isUnsafeKey,
  markSaved,
  removedFrom,
  setRemoved,
} from '@/core/values'
import { findIndex, followRowState, isRefilled, noteAgain, notedBy } from '@/expressions'
import { ChangeEventInput, unansweredOf } from './change'
import { commentsOf } from './comments/comments'
import { filesGroup } from './files/attachments'
import { rowsChanged } from './handlers'
import { showKpi } from './kpi/functions'
import { cellName, factsOf, indicatorsOf, pagesOf } from './kpi/template'
import { noteFollowed } from './lookups/strayChoices'
import { publishEditedRow } from './publish'
import { valueNameOf } from './recordText'
import { groupOver, partsOf, rowGroupAt, tidyRows } from './rowGroup'
import { editedRow, editedRows, isTyped, offeredRows } from './rows/layers'
import { refOf } from './rows/openGroups'
import { countedIn } from './rows/pickList'
import { openNewRow, openRow } from './rows/rowEditor'
import type { Changed, Work } from './running'
import { type FormSession, formOf } from './session'
import type { FormTarget } from './target'
import { type Transfer, transfersOf } from './transfers'

/** What is left of a half-filled form when the phone has ended the app: enough to fill it once more. */
export interface Remains {
  target: FormTarget
  hasCreated: boolean
  isInDoubt: boolean
  /** What the user has changed, and what scripts have made of that. */
  data: Dict
  /** Fields that have what the user has typed there. */
  typed: string[]
  expression?: ExpressionState
  /** What its scripts have noted in their variables. */
  noted: Dict<string>
  /** What a save tells the server of besides: files, and rows that are gone. */
  more: Dict
  /** The rows in the row editor, each within the one before it, and what their scripts have changed in the form. */
  edited: { group: string; at: number; record: Dict; before: Dict }[]
  /**
   * Fields of which scripts have not heard to the end, by the place of their rows among all; the form's own have none.
   * `isTried`: the server has left them without an answer.
   */
  unheard: { path: string; at: number; isTried?: boolean }[]
  /** Rows have come or gone, and the load text was still working out what follows from that, or has got no answer. */
  isAddingUp: boolean
  /** Goods that leave the basket when the form is saved. */
  basket: { order?: { path: string; agreed: [string, string][] }; counted: string[] }
  /** What JSON has no place for in a row: what a save has sent of it, the rows within it that are gone, and what was typed. */
  marks: { at: number; saved?: Dict; removed: readonly Dict[]; typed: string[] }[]
  comment: { draft: string; answered?: CommentRecord }
  /** The files that had not arrived, with the fields that they were for: those are gone with the app. */
  unsent: string[]
  /** Its questionnaire was shown, be it by the load text or later. */
  hasQuestions: boolean
}

type Rows = Pick<Remains, 'data' | 'more' | 'edited'>
const rowsIn = ({ config }: FormSession, { data, more, edited }: Rows): Dict[] => [
  ...partsOf(config, undefined, data),
  ...asList<Dict>(more.deleteRowsArray),
  ...edited.flatMap(({ group, record }) => partsOf(config, rowGroupAt(config, group), record)),
  ...edited.map(({ record }) => record),
]

/** What is typed into such a form must not lie on the phone for anybody to read. */
const asksForPassword = ({ config }: FormSession) =>
  asList<FieldMeta>(config.showFields).some(({ paramrealpath }) => /password$/i.test(String(paramrealpath))) ||
  config.widget?.showFields?.some(({ secureTextEntry }) => secureTextEntry)

/** Its rows are filled in on forms of their own, and wait in a basket that another app does not know. */
const hasRowForms = ({ config }: FormSession) => config.basketAddRows || !!checkRowsRelationCrud(config)

/**
 * Of the changes that scripts are still at work with, those that they can hear of again. A code that is still in its box can be
 * the half of one, or one of several: the user sees it there.
 */
const unheardOf = ({ config }: FormSession, changes: (Changed & { isTried?: boolean })[], rows: Dict[]) =>
  changes.flatMap(({ field, row, isTried }) => {
    const at = rows.findLastIndex((each) => isSameRow(identityOf(each), row))
    const isGone = row && at < 0
    return isGone || isRefilled(config, String(field.parampath)) ? [] : [{ path: fieldPath(field), at, isTried }]
  })

/** With the question, or the row and field, that it is for: nobody knows a photo by its name. */
const fileNamed = ({ config, now }: FormSession, { name, at }: Transfer): string => {
  const question = pagesOf(now.kpiConfig)
    .flatMap(indicatorsOf)
    .find((each) => factsOf(each).some((fact) => cellName(each, fact) === at()))
  const keys = at().split('.')
  const [outer, row = ''] = keys
  const group = isRowKey(row) ? rowGroupAt(config, outer) : undefined
  const path = keys.filter((key) => !isRowKey(key)).join('.')
  const field = asList<FieldMeta>(config.attrLink).find((each) => fieldPath(each) === path)
  const names = [
    translate(question?.indicatorname),
    group && `${fieldLabel(group)} ${Number(row) + 1}`,
    field && fieldLabel(field),
  ]
  const place = names.filter(Boolean).join(', ')
  // A voice note is called like its field.
  return !place || place.endsWith(name) ? place || name : `${place} (${name})`
}

/** `values`: those of the form's screen; `work`: what is at work in it, or begins when the user has ended a word. */
export const remainsOf = (form: FormSession, values: Dict, work: Pick<Work, 'change'>[]): Remains | undefined => {
  if (asksForPassword(form) || hasRowForms(form)) return undefined
  const { target, hasCreated, isInDoubt, isBeingSaved, config, upToDate } = form
  const { data = {}, expression, deleteRowsArray, checkAnswerArray, isUseBasket, basketOrder } = values
  // To compare a thousand rows takes its time.
  const touched = new Set(form.values.journal.touchedSince(upToDate))
  // Nobody else has a new record, whoever has filled it in.
  const isOwn = (name: string) => form.isNew || touched.has(name) || form.isChanged(name, data[name])
  const changed = Object.entries(data).filter(([name]) => isOwn(valueNameOf(name, data)))
  // JSON would leave out what a script has emptied so, and the stored value would come back.
  const own: Dict = Object.fromEntries(changed.map(([name, value]) => [name, value === undefined ? '' : value]))
  // Those that the record has come from the server.
  const uploadedfiles = asList<AttachmentRecord>(values.uploadedfiles).filter(({ isNew }) => isNew)
  if (filesGroup in own) own[filesGroup] = uploadedfiles
  const open = editedRows(form)
  const edited = (open.some(isTyped) ? open : []).map(({ isNew, ref }) => ({
    group: ref.group,
    at: isNew ? -1 : findIndex(config, data, { ...ref, draft: undefined }),
    record: ref.draft.record,
    before: ref.undoPoint.before,
  }))
  const rows = { data: own, more: { deleteRowsArray, uploadedfiles, checkAnswerArray, isUseBasket }, edited }
  const all = rowsIn(form, rows)
  const marks = all.flatMap((row, at) => {
    const [identity, removed] = [identityOf(row), removedFrom(row)]
    const { saved } = identity
    const typed = Object.keys(row).filter((name) => form.values.journal.isTyped(identity, name, row[name]))
    return saved || removed.length || typed.length ? [{ at, saved, removed, typed }] : []
  })
  const changes = work.flatMap(({ change }) => change ?? [])
  const unanswered = unansweredOf(form).now.filter(({ isAccepted }) => !isAccepted)
  const tried = unanswered.map(({ field, row }) => ({ field, row: row?.row, isTried: true }))
  const order = basketOrder && { ...basketOrder, agreed: [...basketOrder.agreed] }
  const basket = { order, counted: [...countedIn(form)] }
  const { draft, answered } = commentsOf(form).now()
  const comment = { draft, answered }
  const files = transfersOf(form).now()
  const unsent = [...files.map((file) => fileNamed(form, file)), ...spokenIn(({ config }) => formOf(config()) === form)]
  // Its user has only looked at it, and misses nothing of what the load text has worked out.
  const isUntouched = form.values.turns.lastWork === form.openedAt
  const isBegun = [changes, edited, uploadedfiles, draft, unsent].some(({ length }) => length)
  if (isUntouched && !isBegun && !form.isNew) return undefined
  return {
    target,
    hasCreated,
    isInDoubt: isInDoubt || isBeingSaved,
    typed: form.typedFields(),
    expression,
    noted: notedBy(config),
    ...rows,
    marks,
    unheard: unheardOf(form, [...changes, ...tried], all),
    isAddingUp: changes.length < work.length || form.lacksAnswers || !!offeredRows(form)?.hasPicked,
    basket,
    comment,
    unsent,
    hasQuestions: !!values.kpiConfig,
  }
}

/** Files that had not arrived are lost with the app: their user finds the form again, and hears of them there. */
export const isWorthKeeping = ({ data, edited, comment, unsent }: Remains) =>
  !isBlank(data) || edited.length > 0 || !!comment.draft || !isBlank(unsent)

/** A form in a workspace finds its record by what that says. */
export const itemAlone = (item: MenuItem, { wsConfig = globValue.wsConfig }: Dict): MenuItem =>
  isEmpty(item.actionmetadataidws) ? item : { wsConfig, ...item }

const isSame = (one: FormTarget, other: FormTarget) =>
  one.is === other.is && String(one.id ?? '') === String(other.id ?? '')

/** What scripts have said last counts, also where that is "no". Their functions are those of the form that was loaded. */
const sayAgain = (state: Dict = {}, said: Dict = {}) => {
  for (const [name, value] of Object.entries(said)) {
    if (isUnsafeKey(name)) continue
    if (isRecord(value) && isRecord(state[name])) sayAgain(state[name], value)
    else state[name] = value
  }
}

const openAgain = (form: FormSession, { edited, expression }: Remains) => {
  if (!edited.length) return
  for (const { group, at, record, before } of edited) {
    const field = rowGroupAt(form.config, group)
    if (!field || !form.isOpen) return
    if (at < 0) openNewRow(form, field)
    else openRow(form, field, at)
    const row = editedRow(form)
    if (row?.ref.group !== group) return
    const draft = row.ref.draft.record
    for (const name of Object.keys(draft)) draft[name] = record[name]
    Object.assign(draft, record)
    row.isTouched = true
    // Whoever gives the row up takes back what its scripts have written elsewhere.
    const after = Object.fromEntries(Object.keys(before).map((name) => [name, form.data[name]]))
    Object.assign(form.data, before)
    row.ref.undoPoint.during(() => Object.assign(form.data, after))
  }
  // A new row begins without any.
  sayAgain(form.expression, expression)
  publishEditedRow(form)
}

const hearAgain = (form: FormSession, { unheard, edited, isAddingUp }: Remains, rows: Dict[]) => {
  for (const { path, at, isTried } of unheard) {
    const field = asList<FieldMeta>(form.config.attrLink).find((each) => fieldPath(each) === path)
    const group = rowGroupAt(form.config, groupOver(form.config, path))
    const open = editedRows(form)[edited.findIndex(({ record }) => record === rows[at])]
    const row = open?.ref ?? (group && refOf(form, group, rows[at]))
    // Nobody knows what has come of it: the save asks, as before, and Enter does not try it again.
    if (field && isTried) unansweredOf(form).now.push({ field, row, isOnceOnly: true })
    else if (field) void ChangeEventInput(form, field, row)
  }
  if (isAddingUp) void form.inTurn(() => rowsChanged(form))
}

/** Fills a form that was loaded anew. Values of one record must not get into another. */
export const fillAgain = async (form: FormSession, load: { data: Dict; expression?: Dict }, remains: Remains) => {
  const { target, hasCreated, isInDoubt, data, expression, noted, more, marks, basket, comment } = remains
  if (!isSame(form.target, target)) return
  // Changes that the load text has called for can fill in defaults.
  await form.work.ended()
  noteAgain(form.config, noted)
  Object.assign(load.data, data)
  tidyRows(form.config, load.data)
  const rows = rowsIn(form, remains)
  for (const { at, saved, removed } of marks) {
    markSaved(rows[at], saved)
    setRemoved(rows[at], removed)
  }
  // What scripts have said of a row goes with it: what was said last comes after that.
  followRowState(form.config, load.data, load.expression)
  sayAgain(load.expression, expression)
  Object.assign(form.now, more)
  if (basket.order) form.now.basketOrder = { ...basket.order, agreed: new Map(basket.order.agreed) }
  for (const id of basket.counted) countedIn(form).add(id)
  Object.assign(form, { hasCreated, isInDoubt })
  commentsOf(form).change(comment)
  noteFollowed(form, load.data, true)
  for (const name of Object.keys(data)) if (form.isChanged(name, data[name])) form.noteTouched(name)
  // When the record is read again, its load text leaves that alone.
  const { journal } = form.values
  for (const name of asList<string>(remains.typed)) journal.noteTyped(form.values, name, load.data)
  for (const { at, typed } of marks)
    for (const name of asList<string>(typed)) journal.noteTyped(identityOf(rows[at]), name, rows[at])
  if (form.now.kpiConfig || remains.hasQuestions) await showKpi(form, '1')
  // When the form is on the screen.
  setTimeout(() => {
    openAgain(form, remains)
    hearAgain(form, remains, rows)
    const names = asList<string>(remains.unsent).join(', ')
    const message = translateWith('filesGone', names)
    if (names) CustomAlert.follow({ messageTitle: 'warning', message, lasting: true })
  }, 0)
}
