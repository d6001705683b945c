import type { Dict } from '@/core/types'
import { asMeant } from '@/core/values'
import type { ScriptRun } from '../runs/scriptRun'
import { liveRows, memberOf } from './rows'

/** Only what reads wholly as a number counts: "1,000" does not. */
const amount = (value: unknown) => {
  const isNumber = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
  return isNumber && !Number.isNaN(Number(value)) ? Number(value) : 0
}

/** The rows of a group; of one that is a part of rows, those of the script's own row, else of all of them. */
const rowsAt = (run: ScriptRun, group: string): Dict[] => {
  const point = group.lastIndexOf('.')
  if (point < 0 || run.rowAround(group)) return liveRows(run.valueAt(group))
  return rowsAt(run, group.slice(0, point)).flatMap((row) => liveRows(memberOf(row, group.slice(point + 1))))
}

const columnOf = (run: ScriptRun, path: string): unknown[] => {
  const column = path.toLowerCase().replace(/\[[^[\]]*\]/g, '')
  const point = column.lastIndexOf('.')
  if (point < 0) throw new TypeError(`${path} is no column of a row group`)
  return rowsAt(run, column.slice(0, point)).map((row) => memberOf(row, column.slice(point + 1)))
}

const added = (numbers: number[]) => numbers.reduce((total, number) => asMeant(total + number), 0)

/** Totals are over all rows, also in the script of one row. */
export const totals = {
  sum: (run: ScriptRun, path: string) => added(columnOf(run, path).map(amount)),
  avg: (run: ScriptRun, path: string) => {
    const values = columnOf(run, path)
    const numbers = values.map((value) => amount(typeof value === 'string' ? value.replace('%', '') : value))
    return values.length ? added(numbers) / values.length : 0
  },
}
