import { asMeant } from '@/core/values'
import type { ScriptRun } from '../runs/scriptRun'
import { liveRows, memberOf } from './rows'

/** Only what reads wholly as a number counts: "1,000" does not. */
const amount = (value: unknown) => {
  const isNumber = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
  return isNumber && !Number.isNaN(Number(value)) ? Number(value) : 0
}

const columnOf = (run: ScriptRun, path: string): unknown[] => {
  const [group, column] = path
    .toLowerCase()
    .replace(/\[[^[\]]*\]/g, '')
    .split('.')
  if (!column) throw new TypeError(`${path} is no column of a row group`)
  return liveRows(run.valueAt(group)).map((row) => memberOf(row, column))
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
