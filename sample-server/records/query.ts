/*
 * Builds SQL from list definitions and runs it for pages and totals. Criteria become WHERE text
 * with placeholders plus a separate array of values, so both must keep the same order and count.
 * `queryList` and `queryTotals` share that filter, which keeps the totals in step with the rows
 * listed. Column expressions come from `pathSql`, which follows references to other tables and
 * also serves the forms.
 */
import type { List, ListColumn, Row, Value } from '../definitions.ts'
import { Refusal } from '../protocol/answers.ts'
import type { Store, Tables } from './store.ts'

type Dict = Record<string, any>

/** SQL for a path from the record `t`: "customerid.name" reads the name of the customer. */
export const pathSql = (tables: Tables, table: string, path: string, alias = 't'): string => {
  const [column, ...rest] = path.split('.')
  // `id` is not looked up among the described columns, so it needs a type here.
  const type = column === 'id' ? 'text' : tables[table]?.columns[column]
  if (!type) throw new Error(`Table "${table}" has no column "${column}"`)
  if (!rest.length) return tables[table].words?.includes(column) ? `say(${alias}."${column}")` : `${alias}."${column}"`
  if (typeof type !== 'object') throw new Error(`"${table}.${column}" refers to no table`)
  // Each step extends the alias, so nested queries never confuse their tables: "customerid.name"
  // reads from `t_customerid`, and a further reference from there adds its own column name. A
  // reference without a matching record gives null.
  const next = `${alias}_${column}`
  return `(SELECT ${pathSql(tables, type.ref, rest.join('.'), next)} FROM "${type.ref}" ${next} WHERE ${next}.id = ${alias}."${column}")`
}

export const columnSql = (
  tables: Tables,
  list: Pick<List, 'table'>,
  name: string,
  column: Pick<ListColumn, 'of' | 'sql'>,
) => (column.sql ? `(${column.sql})` : pathSql(tables, list.table, column.of ?? name))

/** What a value looks like on the wire: always a text, or nothing. */
export const wireValue = (value: Value | undefined) => (value === null || value === undefined ? null : String(value))

export const wireRow = (row: Row) =>
  Object.fromEntries(Object.entries(row).map(([name, value]) => [name, wireValue(value)]))

/** A criterion's conditions, numbered or as a list. */
const conditionsOf = (criterion: unknown): Dict[] =>
  (Array.isArray(criterion) ? criterion : Object.values((criterion ?? {}) as Dict)).filter(Boolean)

/**
 * Each condition holds exactly one placeholder, even `IS NULL`, because `criteriaSql` adds one
 * value for each.
 */
const operators: Record<string, (column: string) => string> = {
  '=': (column) => `${column} = ?`,
  // SQLite's own LIKE ignores the case of Latin letters only.
  LIKE: (column) => `lower_all(${column}) LIKE lower_all(?)`,
  'IS NULL': (column) => `(${column} IS NULL OR ${column} = ?)`,
}

const criteriaSql = (tables: Tables, list: List, criteria: unknown): { where: string[]; values: Value[] } => {
  const where = list.where ? [`(${list.where})`] : []
  const values: Value[] = []
  for (const [key, criterion] of Object.entries((criteria ?? {}) as Dict)) {
    // The name is tried as sent, then in lower case. `id` and the list's `mine` column can be
    // filtered without being listed; the empty object makes `columnSql` use the plain column.
    const column =
      list.columns[key] ?? list.columns[key.toLowerCase()] ?? (key === 'id' || key === list.mine ? {} : undefined)
    if (!column) throw new Refusal(`"${list.title}" жагсаалтад "${key}" шүүлтүүр алга`)
    const sql = columnSql(tables, list, key, column)
    const any = conditionsOf(criterion).map(({ operator, operand }) => {
      const condition = operators[operator]
      if (!condition) throw new Refusal(`Шүүлтийн үйлдэл буруу: ${operator}`)
      if (operand !== null && typeof operand === 'object') throw new Refusal(`"${key}" шүүлтийн утга буруу`)
      // A missing operand becomes empty text, so `IS NULL` then finds both null and empty values.
      values.push(String(operand ?? ''))
      // A column's own condition replaces the operator but still receives the one value, so it
      // needs one placeholder.
      if (column.condition) return `(${column.condition})`
      return condition(operator === 'LIKE' && column.search ? `(${column.search})` : sql)
    })
    // Conditions on one column are alternatives, while different columns must all match. A
    // criterion without conditions filters nothing.
    if (any.length) where.push(`(${any.join(' OR ')})`)
  }
  return { where, values }
}

interface PageRequest {
  criteria?: unknown
  sort?: { column: string; descending: boolean }
  offset?: number
  size?: number
}

export const queryList = (store: Store, tables: Tables, list: List, request: PageRequest): Row[] => {
  const { where, values } = criteriaSql(tables, list, request.criteria)
  const filter = where.length ? `WHERE ${where.join(' AND ')}` : ''
  const named = request.sort?.column ?? ''
  // Lists are also sorted by what they do not show.
  const by = list.columns[named] ?? ((named === 'id' || tables[list.table].columns[named]) && {})
  const way = request.sort?.descending ? 'DESC' : 'ASC'
  // Where the latest stand first, so does the latest of a day.
  const order = by ? `ORDER BY ${columnSql(tables, list, named, by)} ${way}, t.id ${way}` : 'ORDER BY t.id'
  // SQLite reads a negative limit as no limit, so a request without a size gets all rows.
  const size = request.size ?? -1
  const columns = Object.entries(list.columns)
    .filter(([name]) => name !== 'id')
    .map(([name, column]) => `, ${columnSql(tables, list, name, column)} AS "${name}"`)
  // The page's ids first: names of other records are then read for its rows only.
  const page = `SELECT t.id FROM "${list.table}" t ${filter} ${order} LIMIT ? OFFSET ?`
  // The order is repeated outside because `IN` does not keep the order of the inner query.
  const sql = `SELECT t.id AS id${columns.join('')} FROM "${list.table}" t WHERE t.id IN (${page}) ${order}`
  // `offset` is a page number starting at 1: page 3 with size 20 skips 40 rows. The filter's
  // values come first, as their placeholders stand before LIMIT and OFFSET.
  return store.all(sql, ...values, size, size > 0 ? ((request.offset ?? 1) - 1) * size : 0)
}

export const queryTotals = (store: Store, tables: Tables, list: List, criteria: unknown) => {
  const { where, values } = criteriaSql(tables, list, criteria)
  // Totals cover all rows that match the criteria, not just one page.
  const totals = Object.entries(list.columns)
    .filter(([, column]) => column.total)
    .map(([name, column]) => `${column.total}(${columnSql(tables, list, name, column)}) AS "${name}"`)
  const filter = where.length ? `WHERE ${where.join(' AND ')}` : ''
  const [row] = store.all(
    `SELECT ${['count(*) AS "#count"', ...totals].join(', ')} FROM "${list.table}" t ${filter}`,
    ...values,
  )
  // The `#` keeps the count apart from the sums, which are named after their columns.
  const { '#count': count, ...sums } = row
  return { count: Number(count), sums }
}
