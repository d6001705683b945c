import { currentRouteName } from '@/core/navigationRef'
import { isRecord, readPath } from '@/core/values'
import type { ScriptRun } from '../runs/scriptRun'

/** Only what reads wholly as a number counts: "1,000" does not. */
const amount = (value: unknown) => {
  const isNumber = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
  return isNumber && !Number.isNaN(Number(value)) ? Number(value) : 0
}

const columnOf = (run: ScriptRun, path: string) => {
  const [group, column] = path
    .toLowerCase()
    .replace(/\[[^\]]*\]/g, '')
    .split('.')
  if (!column) throw new TypeError(`${path} is no column of a row group`)
  const members = run.data?.[group]
  const isThere = members !== undefined && members !== null
  return {
    group,
    column,
    isThere,
    values: isThere
      ? Object.values(members)
          .filter(isRecord)
          .map((row) => row[column])
      : [],
  }
}

const added = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

/** Totals are over all rows, also in the script of one row. */
export const totals = {
  sum: (run: ScriptRun, path: string) => {
    const { group, column, isThere, values } = columnOf(run, path)
    // The row in the editor is not in the group yet.
    const edited =
      isThere && currentRouteName() === 'AddRows' ? readPath(run.form.values.modalData, `${group}.${column}`) : 0
    return amount(edited) + added(values.map(amount))
  },
  avg: (run: ScriptRun, path: string) => {
    const { values } = columnOf(run, path)
    const numbers = values.map((value) => amount(typeof value === 'string' ? value.replace('%', '') : value))
    return values.length ? added(numbers) / values.length : 0
  },
}
