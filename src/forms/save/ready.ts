import { fieldLabel } from '@/controls/field'
import { unreadIn } from '@/controls/input'
import { translate, translateWith } from '@/core/language'
import { groupsWithLostRows, publishForm, runBeforeSave } from '@/expressions'
import { acceptUnanswered, ChangeEventInput, unansweredFields } from '../change'
import { containerOf } from '../kpi/prepare'
import { dropUnsureChoices } from '../lookups/strayChoices'
import { hasAllFiles, refuse } from '../missing'
import { askAgain, isNothing, refreshForm } from '../refresh'
import { rowGroupAt } from '../rowGroup'
import { type FormSession, formOf } from '../session'
import { isReadable } from '../target'
import { lacksIds } from './newRows'

/** What scripts ask while a save waits for them, and what they make of the answer, belongs to the record. */
const allAnswered = async (form: FormSession): Promise<void> => {
  const { turns } = form.values
  while (turns.openQuestions) {
    const { openQuestions } = turns
    await openQuestions
    await form.inTurn(async () => {})
    await form.work.ended()
    if (turns.openQuestions === openQuestions) turns.openQuestions = undefined
  }
}

/** All that was under way has ended, and the user has seen what came of it. */
const isWorkedOut = async (form: FormSession): Promise<boolean> => {
  await form.reading.ended()
  await form.work.ended()
  const isOther = form.lacksAnswers && (await askAgain(form))
  await allAnswered(form)
  if (!isOther || !form.isOpen) return form.isOpen
  // Told once, they can save also where no answer ever comes.
  form.lacksAnswers = false
  return refuse('workedOutNow')
}

/** Without a network, scripts have not worked out what follows from a change, nor got rows: the question says that, too. */
export const withUnanswered = (form: FormSession, question?: string): string | undefined => {
  const fields = unansweredFields(form)
  const groups = groupsWithLostRows(form.config).flatMap((path) => rowGroupAt(form.config, path) ?? [])
  if (!fields.length && !groups.length) return question
  const parts = [
    question && translate(question),
    fields.length && translateWith('notWorkedOut', fields.join(', ')),
    groups.length && translateWith('rowsNotGiven', groups.map(fieldLabel).join(', ')),
  ]
  return parts.filter(Boolean).join('\n\n')
}

/** Scripts have got their answers, also since the user was asked. */
const isAnswered = (form: FormSession): boolean => {
  const left = withUnanswered(form)
  if (!left) return true
  acceptUnanswered(form)
  return refuse(`${translate('notSavedYet')} ${left}`)
}

/** The server can know more than the form. What the user was told to check is not read over: they have filled it in since. */
export const hasNews = (form: FormSession) => isReadable(form) && form.checked !== form.upToDate

/** Sent without the rest of its record, the form would empty that. */
const isRead = async (form: FormSession): Promise<boolean> => {
  if (!form.isUnread) return true
  await refreshForm(form.config)
  if (form.isUnread) return refuse('recordNotRead')
  form.isUnseen ||= !form.target.isOptional
  return true
}

/** Sent without the ids that the server has given them, rows would be added a second time. */
const hasIds = async (form: FormSession): Promise<boolean> => {
  if (!lacksIds(form) || !hasNews(form) || (await refreshForm(form.config))) return true
  return form.isOpen && refuse('recordNotRead')
}

/** The user has seen what was read, and what that has emptied. What they have worked out again since then is right. */
const isSeen = (form: FormSession): boolean => {
  const isUndone = form.undone.splice(0).some((name) => isNothing(form.data[name]))
  if (!form.isUnseen && !isUndone) return true
  form.isUnseen = false
  form.checked = form.upToDate
  return refuse('recordReadNow')
}

/** Choices that nobody could look for without a network are still on their lists. The user is told of those that are not. */
const keepsChoices = async (form: FormSession): Promise<boolean> => {
  const lost = await dropUnsureChoices(form)
  for (const { field, row } of lost) void ChangeEventInput(form, field, row)
  return !lost.length
}

const isAllowed = async (form: FormSession, whenForgotten: () => void): Promise<boolean> => {
  if (form.data.kpidmdtl) containerOf(form.data).kpiConfig = form.now.kpiConfig
  const goesOn = await runBeforeSave(form.config, whenForgotten, () => allAnswered(form))
  // The script may have shown or marked what is missing.
  if (!goesOn && form.isOpen) publishForm(form.config)
  return goesOn && form.isOpen
}

/** No box holds something that is in no record, such as a text where a number belongs. */
export const isUnderstood = (form: FormSession): boolean => {
  const unread = unreadIn(({ config }) => formOf(config()) === form)
  return !unread || refuse(unread)
}

/**
 * Whether the form can be sent: each line mends what it can, else it has told the user why nothing is saved. `isPressed`: who
 * has left the last box by this press hears only now what a script warns of.
 */
export const isReady = async (form: FormSession, whenForgotten: () => void, isPressed = false): Promise<boolean> =>
  (await isWorkedOut(form)) &&
  !(isPressed && form.values.turns.hasWarned) &&
  isAnswered(form) &&
  (await isRead(form)) &&
  (await hasIds(form)) &&
  isSeen(form) &&
  hasAllFiles(form) &&
  (await keepsChoices(form)) &&
  (await isAllowed(form, whenForgotten)) &&
  // While the script has waited for somebody, the user can have typed more.
  isUnderstood(form)
