import { createHash } from 'node:crypto'
import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { DatabaseSync, type StatementSync } from 'node:sqlite'
import { inLanguage } from '../company/english.ts'
import type { ColumnType, Row, Table, Value } from '../definitions.ts'

/** First ids of the tables lie far apart, so that an id sent to the wrong place finds nothing. */
const firstId = (place: number) => 1_600_000_000_000 + place * 1_000_000_000
const sqlType = (type: ColumnType) =>
  typeof type === 'object' ? 'INTEGER' : ['number', 'whole', 'money'].includes(type) ? 'NUMERIC' : 'TEXT'

export type Tables = Record<string, Table>
export type Store = ReturnType<typeof openStore>

export const openStore = (file: string, tables: Tables) => {
  if (file !== ':memory:') mkdirSync(dirname(file), { recursive: true })
  const db = new DatabaseSync(file)
  db.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA busy_timeout = 3000')
  db.function('lower_all', { deterministic: true }, (text) => (text === null ? null : String(text).toLowerCase()))
  let language = 'mn'
  const say = (text: string) => inLanguage(text, language)
  db.function('say', (text) => (text === null ? null : say(String(text))))
  const statements = new Map<string, StatementSync>()
  const prepare = (sql: string) => {
    const known = statements.get(sql)
    if (known) return known
    // Filters make many texts; a full table is emptied rather than kept tidy.
    if (statements.size > 500) statements.clear()
    const statement = db.prepare(sql)
    statements.set(sql, statement)
    return statement
  }
  const all = (sql: string, ...values: Value[]) => prepare(sql).all(...values) as Row[]
  const run = (sql: string, ...values: (Value | Uint8Array)[]) => prepare(sql).run(...values)

  const transaction = <Result>(work: () => Result): Result => {
    db.exec('BEGIN IMMEDIATE')
    try {
      const result = work()
      db.exec('COMMIT')
      return result
    } catch (error) {
      db.exec('ROLLBACK')
      throw error
    }
  }

  const insert = (table: string, row: Row) => {
    const columns = Object.keys(row)
    const marks = columns.map(() => '?').join(', ')
    const names = columns.map((name) => `"${name}"`).join(', ')
    const { lastInsertRowid } = run(`INSERT INTO "${table}" (${names}) VALUES (${marks})`, ...Object.values(row))
    return Number(lastInsertRowid)
  }
  const update = (table: string, id: Value, row: Row) => {
    const names = Object.keys(row).map((name) => `"${name}" = ?`)
    if (names.length) run(`UPDATE "${table}" SET ${names.join(', ')} WHERE id = ?`, ...Object.values(row), id)
  }

  // A database in memory is never opened again.
  const mark = (first: Map<string, Row[]>) => (file === ':memory:' ? '' : seedMark(tables, first))

  /** Makes all tables and their first records anew. */
  const reset = (first = firstRows(tables)) =>
    transaction(() => {
      statements.clear()
      for (const { name } of all(
        "SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%' AND name NOT IN ('#session', '#file')",
      ))
        db.exec(`DROP TABLE "${name}"`)
      db.exec('CREATE TABLE "#about" (seed TEXT)')
      for (const [name, table] of Object.entries(tables)) {
        const columns = Object.entries(table.columns).map(([column, type]) => `"${column}" ${sqlType(type)}`)
        db.exec(`CREATE TABLE "${name}" (id INTEGER PRIMARY KEY AUTOINCREMENT, ${columns.join(', ')})`)
        for (const column of table.index ?? []) db.exec(`CREATE INDEX "${name}.${column}" ON "${name}" ("${column}")`)
      }
      for (const [name, rows] of first) for (const row of rows) insert(name, row)
      run('INSERT INTO "#about" VALUES (?)', mark(first))
    })

  const first = firstRows(tables)
  const [about] = all("SELECT name FROM sqlite_master WHERE name = '#about'")
  if (!about || all('SELECT seed FROM "#about"')[0]?.seed !== mark(first)) reset(first)

  return {
    all,
    run,
    insert,
    update,
    transaction,
    reset,
    say,
    /** The language in which the company's words are read from now on. */
    speak: (code: string) => {
      language = code
    },
    close: () => db.close(),
  }
}

/** The first records of all tables. Made before any is stored: a table may still complete those of another. */
const firstRows = (tables: Tables) => {
  const made = new Map<string, Row[]>()
  const rows = (name: string): Row[] => {
    const ready = made.get(name)
    if (ready) return ready
    const table = tables[name]
    if (!table) throw new Error(`The seed asks for the unknown table "${name}"`)
    const base = firstId(Object.keys(tables).indexOf(name))
    const own = Object.keys(table.columns).filter((column) => (table.columns[column] as { ref?: string }).ref === name)
    const seeded = table.seed(rows).map((row, place): Row => {
      const within = own.map((column) => [column, row[column] && base + Number(row[column])])
      return { ...row, ...Object.fromEntries(within), id: base + place + 1 }
    })
    made.set(name, seeded)
    return seeded
  }
  for (const name of Object.keys(tables)) rows(name)
  return made
}

/** Changes when the company's tables or first records do. Their dates and years follow the calendar and do not count. */
const seedMark = (tables: Tables, first: Map<string, Row[]>) => {
  const shape = Object.entries(tables).map(([name, { columns, index }]) => [name, columns, index])
  const records = JSON.stringify([...first]).replace(/\d{4}-\d\d(-\d\d)?|"20\d\d"/g, '')
  return createHash('sha1').update(JSON.stringify(shape)).update(records).digest('hex')
}
