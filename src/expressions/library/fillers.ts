import { formSlot } from '@/core/formValues'
import { serverData } from '@/core/request'
import type { CriteriaMap, Dict, ScreenConfig } from '@/core/types'
import {
  deepCopy,
  groupOf,
  identityOf,
  isBlank,
  isEmpty,
  isRecord,
  isSameRow,
  noteCopy,
  objectToArrayWithoutKey,
  ownValuesOf,
  type RowIdentity,
  removeAggregate,
  rowsOf,
} from '@/core/values'
import { getIndicatorRows, noSuchMetadata } from '@/session'
import type { RowRef } from '../runs/rowRef'
import type { ScriptRun } from '../runs/scriptRun'
import { asCriteria, mapped, pairsOf } from './mapping'
import { memberOf, withoutPath } from './rows'
import { viewIdOf } from './viewIds'
import { waits } from './waits'

/** What a fill does with a row group. */
interface Filling {
  group: string
  /** "empty": the new rows take the place of the old ones. */
  kind: unknown
  /** "column@field|1@qty": what new rows get under other names, or as a constant. */
  columns?: string
  /** The old rows went when the new ones were asked for: what is there by now has come since. */
  isEmptied?: boolean
}

const withColumns = (row: Dict, { columns, group }: Filling): Dict => {
  // Rows have parts of their own, which must not be those of the rows that they come from.
  const filled = deepCopy(row)
  noteCopy(filled, row)
  for (const [source, target] of columns ? pairsOf(columns) : []) {
    if (target)
      filled[withoutPath(target, group)] = source && !Number.isNaN(Number(source)) ? source : memberOf(row, source)
  }
  return filled
}

const hasParent = (row: Dict) => !isBlank(row.parentitemid)

const addRows = (run: ScriptRun, given: unknown, filling: Filling) => {
  if (!isRecord(given)) return
  const present = run.groupAt(filling.group)
  const rows = objectToArrayWithoutKey<Dict>(given).map((row) => withColumns(row, filling))
  // Rows that an earlier fill has put below a parent are given anew.
  const old = new Set(rowsOf(present))
  const list = [...old].filter((row) => !hasParent(row))
  if (filling.isEmptied) list.unshift(...rows)
  else
    rows.forEach((added, at) => {
      const isKnown = (other: Dict) => other.parentitemid === added.parentitemid && other.itemid === added.itemid
      if (filling.kind === 'empty') list[at] = added
      else if (!hasParent(added) || !list.some(isKnown)) list.push({ ...added, realindex: list.length })
    })
  run.put(filling.group, groupOf(list, ownValuesOf(present)))
  const added = list.find((row) => !old.has(row))
  if (added) run.noteAdded(filling.group, added)
}

interface Question {
  question: string
  isAnswered: boolean
  /** The new rows take the place of the old ones. */
  isEmptied: boolean
  /** The rows that have come of it. */
  given: RowIdentity[]
  isOld?: boolean
  /** For which rows scripts have stored something since, with the id that the server has given to that: a row itself, or a log. */
  stored: { row: RowIdentity; id?: unknown }[]
}
/** What was asked for the rows of each group last. */
const asked = formSlot(() => new Map<string, Question>())
/** Something was stored: the server may have other rows by now. */
export const fillAnew = (config: ScreenConfig) => asked.of(config).clear()
/** Something may have been stored: the same, but for the rows that the user has added. */
export const fillOver = (config: ScreenConfig) => {
  for (const question of asked.of(config).values()) question.isOld = true
}
/** The same after a look at another screen, unless a row that the user has added can be among those of the server. */
export const fillOnReturn = (config: ScreenConfig) => {
  const questions = asked.of(config)
  fillOver(config)
  for (const [group, { isEmptied, stored }] of questions)
    if (!isEmptied || stored.some(({ id }) => isEmpty(id))) questions.delete(group)
}
export const noteStored = (config: ScreenConfig, { group, row }: RowRef, id: unknown) =>
  void asked.of(config).get(group)?.stored.push({ row, id })

/** Groups whose rows have gone for others that the server has not given, each with whether that is still so. */
const lost = formSlot(() => new Map<string, () => boolean>())
/** Saved like this, the record loses their rows. */
export const groupsWithLostRows = (config: ScreenConfig): string[] =>
  [...lost.of(config)].flatMap(([group, isLost]) => (isLost() ? [group] : []))
/** The user knows, or the record was saved without them. */
export const acceptLostRows = (config: ScreenConfig) => lost.of(config).clear()

/** Rows that scripts have stored get their ids: else they would be saved a second time. */
const takeIds = async (run: ScriptRun, { group }: Filling, last: Question, ask: () => Promise<unknown>) => {
  const added = rowsOf(run.groupAt(group)).flatMap((row) => {
    const { id } = last.stored.findLast((each) => isSameRow(each.row, identityOf(row))) ?? {}
    return isEmpty(row.id) && !isEmpty(id) ? [{ row, id }] : []
  })
  const there = added.length ? await ask() : undefined
  if (!isRecord(there)) return
  const ids = new Set(rowsOf(there).map(({ id }) => String(id)))
  for (const { row, id } of added.filter((each) => ids.has(String(each.id)))) {
    row.id = id
    last.given.push(identityOf(row))
  }
  last.stored = last.stored.filter(({ id }) => isEmpty(id))
}

/**
 * The load text runs again whenever a row is saved or deleted. Where it would only ask for the same rows once more, those that
 * the user has worked on stay.
 */
const hasWork = ({ form }: ScriptRun, group: string) => form.values.journal.touchedSince().includes(group.split('.')[0])

const fillFrom = async (
  run: ScriptRun,
  source: string,
  criteria: string,
  filling: Filling,
  ask: (criteria: CriteriaMap) => Promise<unknown>,
) => {
  const pairs = mapped(run, criteria, { number: 'whole', dotted: 'path', unchanged: 'question' })
  const { group } = filling
  const { config } = run.form
  const questions = asked.of(config)
  const last = questions.get(group)
  const isEmptied = filling.kind === 'empty'
  const now: Question = {
    question: JSON.stringify([source, pairs]),
    isAnswered: false,
    isEmptied,
    given: [],
    stored: [],
  }
  const rowsNow = () => rowsOf(run.groupAt(group)).map(identityOf)
  const isAgain =
    run.isRerun && last?.question === now.question && rowsOf(run.groupAt(group)).length > 0 && hasWork(run, group)
  let answer: Promise<unknown> | undefined
  const rowsThere = () => (answer ??= ask(asCriteria(pairs.filter(([, value]) => value))).catch(() => undefined))
  const isKnown = isAgain && last.isAnswered
  if (isKnown && isEmptied) await takeIds(run, filling, last, rowsThere)
  if (isKnown && !(last.isOld && isEmptied)) return
  questions.set(group, now)
  // Old rows go first: those of another customer must not stay when the server does not answer. When it is asked again, those that
  // the user has added stay.
  const given = new Set(last?.given.map(({ record }) => identityOf(record)))
  const added = isAgain ? rowsOf(run.groupAt(group)).filter((row) => !given.has(identityOf(row))) : []
  const before = rowsNow().length
  if (isEmptied) run.put(group, groupOf(added, ownValuesOf(run.groupAt(group))))
  const left = rowsNow().length
  const rows = await rowsThere()
  now.isAnswered = rows !== undefined
  // The row of which the group is a part can have gone since.
  const isLost = () => !run.undoPoint?.isReverted && isRecord(run.groupAt(group)) && rowsNow().length <= left
  if (isEmptied && now.isAnswered) lost.of(config).delete(group)
  else if (left < before) lost.of(config).set(group, isLost)
  const others = new Set(rowsNow())
  addRows(run, rows, { ...filling, isEmptied })
  // A total that follows in the text counts what the user has typed in them.
  run.keepTyped(group)
  now.given = rowsNow().filter((row) => !others.has(row))
}

const viewRows = (systemmetagroupid: string) => async (criteria: CriteriaMap) => {
  const { response } = await serverData('PL_MDVIEW_004', { ignorePermission: '1', criteria, systemmetagroupid })
  return response.status === 'success' ? (removeAggregate(response.result) ?? null) : undefined
}

const filling = (group: string, kind: unknown, columns?: string): Filling => ({
  group: group.toLowerCase(),
  kind,
  columns,
})

export const fillers = {
  fillGroupByDv: waits(
    async (run: ScriptRun, code: string, group: string, criteria: string, columns: string, kind: string) => {
      if (!code || !Number.isNaN(Number(code))) return
      const id = await viewIdOf(run, code)
      if (id === noSuchMetadata) throw new Error(`${code}: ${noSuchMetadata}`)
      await fillFrom(run, id, criteria, filling(group, kind, columns), viewRows(id))
    },
  ),
  fillGroupByIndicator: waits(
    (run: ScriptRun, id: string, group: string, criteria: string, columns: string, kind: string) =>
      fillFrom(run, id, criteria, filling(group, kind, columns), (wanted) => getIndicatorRows(id, wanted)),
  ),
  /** With "empty", rows beyond the given ones stay. */
  fillGroupByData: (run: ScriptRun, rows: unknown, group: string, _: unknown, __: unknown, kind: string) => {
    if (!isBlank(rows)) addRows(run, rows, filling(group, kind))
  },
}
