import { fieldLabel, readField } from '@/controls/field'
import { formHost } from '@/core/hosts'
import { queue } from '@/core/order'
import { possibleChanges, unansweredCalls } from '@/core/request'
import type { Turn } from '@/core/turns'
import type { FieldMeta } from '@/core/types'
import { isBlank } from '@/core/values'
import {
  acceptLostRows,
  type Change,
  changeNow,
  findRow,
  noteChange,
  type RowRef,
  turnFor,
  type UndoPoint,
  undoPointNow,
} from '@/expressions'
import { changeHandler, runFormHandler } from './handlers'
import { type FieldInRecord, placesOf } from './lookups/places'
import { dropStrayChoices, mayStray, outdateChoices } from './lookups/strayChoices'
import { publishData, publishEditedRow } from './publish'
import { isLoadingRelated, reloadRelations } from './relations'
import { partsOf } from './rowGroup'
import { editedRows } from './rows/layers'
import { type FormSession, forEachForm } from './session'

const isKpiButton = ({ paramname }: FieldMeta) => String(paramname).toLowerCase() === 'kpidtlbtn'

/** Runs what scripts have defined for a change; false when nothing more is to follow. */
const runOwn = async (
  form: FormSession,
  field: FieldMeta,
  row?: RowRef,
  change?: Change,
  undoPoint?: UndoPoint,
): Promise<boolean> => {
  if (isKpiButton(field)) {
    formHost.openKpi(field, row && findRow(form.config, form.data, row), form.config)
    return true
  }
  const handler = changeHandler(form.expression, field)
  return !handler || runFormHandler(form, handler, row, change, undoPoint)
}

const valueNow = (form: FormSession, field: FieldMeta, row?: RowRef) => {
  const [own] = placesOf(form, field, row)
  return own && readField(own.place, own.field)
}

/** The user has answered all that scripts have asked since the earlier questions. */
const newQuestionsAnswered = async ({ values: { turns } }: FormSession, turn: Turn, earlier?: Promise<void>) => {
  for (let last = earlier; turns.openQuestions && turns.openQuestions !== last; ) {
    last = turns.openQuestions
    await turn.follow(() => last)
    await turn.comes()
  }
}

/** A script can ask whether the value is meant, and take it back: what depends on it stays until the user has answered. */
const isStillMeant = async (
  form: FormSession,
  field: FieldMeta,
  row: RowRef | undefined,
  turn: Turn,
  earlierQuestions?: Promise<void>,
): Promise<boolean> => {
  if (isBlank(field.lookUpRelation) && !mayStray(form, field)) return true
  const value = valueNow(form, field, row)
  await newQuestionsAnswered(form, turn, earlierQuestions)
  return valueNow(form, field, row) === value
}

/**
 * What a change calls for. A slow server can have made its turn end: then it gets another before it goes on. `undoPoint` need not
 * be the row's: the script of an open row can change a field of the form, and that is taken back with the row.
 */
export const runChange = async (
  form: FormSession,
  field: FieldMeta,
  row?: RowRef,
  change?: Change,
  undoPoint = row?.undoPoint,
  turn = form.values.turns.now ?? turnFor(form.values),
) => {
  outdateChoices(form, field, row)
  const { openQuestions } = form.values.turns
  if (!(await runOwn(form, field, row, change, undoPoint))) return
  await turn.comes()
  if (await isStillMeant(form, field, row, turn, openQuestions))
    await reloadRelations(form, field, turn, row, undoPoint)
  await runLost(form, await dropStrayChoices(form, field, row, undoPoint), turn, undoPoint)
}

/** Fields that have lost their choices have changed, too. When the user is signed out meanwhile, each goes on later. */
const runLost = async (form: FormSession, lost: FieldInRecord[], turn: Turn, undoPoint?: UndoPoint) => {
  const next = queue()
  const run = ({ field, row }: FieldInRecord, own?: Turn) => runChange(form, field, row, undefined, undoPoint, own)
  const inOrder = (each: FieldInRecord) =>
    next(async () => {
      await turn.comes()
      await run(each, turn)
    })
  const again = (each: FieldInRecord) => form.inTurn(() => run(each))
  await Promise.all(
    lost.map((each) =>
      form.work.track(
        () => inOrder(each),
        turn.forgotten,
        () => again(each),
      ),
    ),
  )
}

interface Changed {
  field: FieldMeta
  row?: RowRef
  /** The user knows, and wants to save it as it is. */
  isAccepted?: boolean
  /** Its scripts may have stored something all the same, or have added rows. */
  isOnceOnly?: boolean
}
/** Changes whose scripts the server has left without an answer. */
export const unansweredOf = forEachForm(() => ({ now: [] as Changed[] }))
const isOf = (field: FieldMeta, row?: RowRef) => (each: Changed) =>
  each.field.parampath === field.parampath && each.row?.row === row?.row
export const isUnanswered = (form: FormSession, field: FieldMeta, row?: RowRef) =>
  unansweredOf(form).now.some(isOf(field, row))
/** Enter leads on through a form, too: that must not pay, or add the same goods, a second time. */
export const canAskAgain = (form: FormSession, field: FieldMeta, row?: RowRef) =>
  !form.work.now.length && unansweredOf(form).now.some((each) => isOf(field, row)(each) && !each.isOnceOnly)

/** Without a network, scripts get no answer. Who then types the same once more wants it to be tried again. */
const noteUnanswered = async (form: FormSession, changed: Changed, work: () => Promise<void>) => {
  const unanswered = unansweredOf(form)
  const { turns } = form.values
  const missing = () => unansweredCalls() + form.missedRows
  const countRows = () => partsOf(form.config, undefined, form.data ?? {}).length
  const [before, changes, asked, rows] = [missing(), possibleChanges(), turns.asked, countRows()]
  await work()
  changed.isOnceOnly = possibleChanges() !== changes || countRows() > rows
  const isSame = isOf(changed.field, changed.row)
  const others = unanswered.now.filter((each) => !isSame(each))
  // Something else in the app can have been left without an answer meanwhile.
  const hasAsked = turns.asked !== asked || !isBlank(changed.field.lookUpRelation)
  unanswered.now = hasAsked && missing() !== before ? [...others, changed] : others
}

/** Names of the fields whose change has not come to its end: the price can still be that of the product before. */
export const unansweredFields = (form: FormSession): string[] => {
  const isLeft = ({ field, row, isAccepted }: Changed) =>
    !isAccepted &&
    // Its user has been told at once. To press it once more could pay twice.
    field.datatype !== 'button' &&
    (changeHandler(form.expression, field) || !isBlank(field.lookUpRelation)) &&
    (!row || (!row.undoPoint?.isReverted && !!findRow(form.config, form.data, row)))
  const left = unansweredOf(form).now.filter(isLeft)
  return [...new Set(left.map(({ field }) => fieldLabel(field)))]
}
export const acceptUnanswered = (form: FormSession) => {
  for (const each of unansweredOf(form).now) each.isAccepted = true
  acceptLostRows(form.config)
}

const callsForNothing = (field?: FieldMeta | null) =>
  !field || isBlank(field.parampath) || field.changeEventType === 'kpi'

/**
 * A field of the form has a new value, which is in its record: shows it at once. Then, in its turn, runs what scripts have
 * defined for that, and loads the rows that depend on it. In a row group, `row` says whose field it was.
 */
export const ChangeEventInput = (form: FormSession, field?: FieldMeta | null, row?: RowRef): Promise<void> => {
  if (callsForNothing(field)) return Promise.resolve()
  const change = field!.datatype === 'group' ? undefined : noteChange(form.config, field!.parampath!, row)
  if (editedRows(form).some(({ ref }) => ref === row)) publishEditedRow(form)
  else publishData(form)
  const work = async () => {
    // By now the row may have been given up.
    if (row?.undoPoint?.isReverted) return
    await noteUnanswered(form, { field: field!, row }, () => runChange(form, field!, row, change))
  }
  return form.inTurn(work, change?.typed, { field: field!, row: row?.row })
}

/** The same for a change that a script calls for: it begins after the script's next statements. */
export const changeCalledFor = (form: FormSession, field: FieldMeta, row: () => RowRef | undefined): Promise<void> => {
  if (callsForNothing(field)) return Promise.resolve()
  const turn = turnFor(form.values)
  turn.countCalled()
  // Where what the script has written is taken back, so is this change.
  const undoPoint = undoPointNow()
  // It is about what the user has written there, also where that is another value by then.
  const change = changeNow()
  const isOwnOnly = isLoadingRelated(form)
  return form.work.track(() =>
    turn.doCalled(async () => {
      await new Promise((done) => setTimeout(done, 1))
      await turn.comes()
      // The form may still be opening: its scripts call for changes, too.
      if (!form.values.isThere) return
      if (isOwnOnly) await runOwn(form, field, row(), change, undoPoint)
      else await runChange(form, field, row(), change, undoPoint, turn)
    }),
  )
}
