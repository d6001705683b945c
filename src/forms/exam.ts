import type { Dict, FieldMeta } from '@/core/types'
import { _groupBy, asList, isYes, withIdentityOf } from '@/core/values'
import { publishData } from './publish'
import { rowsOf, withRows } from './rowGroup'
import { groupNow, putGroup } from './rows/openGroups'
import type { FormSession } from './session'
import type { DetailRow } from './types'

/** The rows of an exam are answers: those that name the same question belong to it. */
export interface Question {
  id: string
  answers: DetailRow[]
}

/** Questions with numbers come first, in their order; the others as their answers do. */
export const questionsOf = (rows: DetailRow[]): Question[] =>
  Object.entries(_groupBy(rows, ({ examquestionid }) => examquestionid ?? '')).map(([id, answers]) => ({ id, answers }))

/** Answered questions, in the open form under the name by which scripts know them. */
const answeredIds = ({ now }: FormSession): unknown[] =>
  asList<Dict>(now.checkAnswerArray).flatMap(({ key, answered }) => (answered ? [key] : []))

export const isFinished = (form: FormSession, questions: Question[]): boolean => {
  const answered = answeredIds(form)
  return questions.every(({ id }) => answered.includes(id))
}

/** What a press on an answer, or the text typed for it, changes in the rows of its question. */
const changesBy = ({ answers }: Question, given: DetailRow, text: string): Map<DetailRow, Dict> => {
  const [{ isdescription, ismulti }] = answers
  if (isYes(isdescription)) return new Map([[given, { description: text }]])
  if (isYes(ismulti)) return new Map([[given, { iscorrect: isYes(given.iscorrect) ? '0' : '1' }]])
  const before = answers.filter(({ iscorrect }) => isYes(iscorrect))
  return new Map([...before.map((row): [DetailRow, Dict] => [row, { iscorrect: '0' }]), [given, { iscorrect: '1' }]])
}

/** Writes an answer, the row with this number, into the form: it is saved with it. */
export const giveAnswer = (form: FormSession, group: FieldMeta, index: number, text = '') => {
  const now = groupNow(form, group)
  const rows = rowsOf(now)
  const question = questionsOf(rows).find(({ answers }) => answers.includes(rows[index]))
  if (!question) return
  const changes = changesBy(question, rows[index], text)
  const changed = rows.map((row) => (changes.has(row) ? withIdentityOf(row, { ...row, ...changes.get(row) }) : row))
  putGroup(form, group, withRows(now, changed))
  const answered = [...answeredIds(form), question.id]
  form.now.checkAnswerArray = questionsOf(changed).map(({ id }) => ({ key: id, answered: answered.includes(id) }))
  publishData(form)
}
