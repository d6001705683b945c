import { agreeWithBasket } from '@/core/basket'
import { formHost } from '@/core/hosts'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, idsIn, isBlank, isRecord } from '@/core/values'
import { toRead } from '../interpreter'
import type { ScriptRun } from '../runs/scriptRun'
import { waits } from './waits'

/** A member whose name a script gives: only the record's own, never what every record has. */
export const memberOf = (record: any, name: string | number) =>
  Object.hasOwn(Object(record), name) ? record[name] : undefined

/** The rows of a group that the user still sees. Some are kept only to be removed on the server. */
export const liveRows = (group: unknown): Dict[] =>
  asList(toRead(group) as Dict).filter((row) => isRecord(row) && row.rowstate !== 'removed')

/** The row that a path such as "rows[2].qty" names by its number. */
export const numberedRow = (run: ScriptRun, path: string): Dict | undefined => {
  const [, row] = /^(.+\[\d+\])\.[^.[\]]+$/.exec(path) ?? []
  return row && run.valueAt(row)
}

export const withoutPath = (target: string, group: string) => target.replace(`${group}.`, '')

export const rowFunctions = {
  getDetailRowCount: (run: ScriptRun, group: string) => liveRows(run.valueAt(group.toLowerCase())).length,

  getRowsIndexValue: (run: ScriptRun, group: string, index: number) => {
    const row = memberOf(run.valueAt(group.toLowerCase()), index)
    return isBlank(row) ? '' : row
  },

  detailRowsRemove: (run: ScriptRun, group: string) => {
    const path = group.toLowerCase()
    if (!isBlank(run.groupAt(path))) run.put(path, {})
  },

  /** Called for each row, "element" is that row, also where a row's script names no other; else the number says which. */
  detailRowRemove: waits(async (run: ScriptRun, element: unknown, index: number, group: string) => {
    const isOwn = run.ref && element === run.form.globValue && (run.ref.loopValues || isBlank(group))
    const path = String((isOwn ? run.ref!.group : group) ?? '').toLowerCase()
    const row = isOwn ? run.row : run.groupAt(path)?.[index]
    const groups = asList<FieldMeta>(run.form.config.groupNames)
    const meta = groups.find(({ paramrealpath }) => paramrealpath?.toLowerCase() === path)
    if (meta && row && run.form.isOnScreen) await formHost.removeRow(row, meta, run.form.config)
  }),

  checkEqualValMultiLookup: (run: ScriptRun, path: string, value: unknown) => {
    const chosen = run.valueAt(path.toLowerCase())
    // Some servers write a single id as a number.
    return typeof chosen !== 'object' && idsIn(chosen).includes(String(value))
  },

  getbasketdata: (run: ScriptRun, path: string) => {
    const { now } = run.form
    const group = path.toLowerCase()
    const known = now.basketOrder?.path === group ? now.basketOrder : undefined
    const order = known ?? { path: group, agreed: new Map<string, string>() }
    const rows = known ? liveRows(run.groupAt(group)) : []
    const next = agreeWithBasket(rows, order)
    if (!known || next !== rows) run.put(group, next)
    now.isUseBasket = true
    now.basketOrder = order
  },

  getActiveIndexValue: (run: ScriptRun, path: string) =>
    memberOf(run.form.now.carouselActiveIndexValue, path.toLowerCase()),
}
