import type { ColumnType, Form, FormField, Row, SaveContext, Value } from '../definitions.ts'
import type { Model } from '../model.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { columnSql, wireValue } from './query.ts'
import type { Store } from './store.ts'

type Dict = Record<string, any>

const isGroup = (field: FormField): field is FormField & { rows: string; link: string } => !!field.rows

/** What a form reads: its fields, null ones left out, and the rows of its groups. */
const readFields = (
  model: Model,
  store: Store,
  table: string,
  fields: Record<string, FormField>,
  where: string,
  id: Value,
) => {
  const own = Object.entries(fields).filter(([path, field]) => path !== 'id' && !isGroup(field))
  const columns = own.map(([path, field]) => `, ${columnSql(model.tables, { table }, path, field)} AS "${path}"`)
  return store.all(`SELECT t.id AS id${columns.join('')} FROM "${table}" t WHERE ${where} = ? ORDER BY t.id`, id)
}
const wireRecord = (row: Row): Dict =>
  Object.fromEntries(Object.entries(row).flatMap(([path, value]) => (value === null ? [] : [[path, wireValue(value)]])))

export const readRecord = (model: Model, store: Store, form: Form, id: Value): Dict | null => {
  const [row] = readFields(model, store, form.table, form.fields, 't.id', id)
  if (!row) return null
  const record = wireRecord(row)
  for (const [path, field] of Object.entries(form.fields)) {
    if (!isGroup(field)) continue
    const rows = readFields(model, store, field.rows, field.fields ?? {}, `t."${field.link}"`, row.id)
    record[path] = numbered(rows.map(wireRecord))
  }
  return record
}

const patterns: Partial<Record<string, RegExp>> = {
  number: /^-?\d+(\.\d+)?$/,
  flag: /^[01]$/,
  date: /^\d{4}-\d\d-\d\d$/,
  datetime: /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/,
  time: /^(1999-01-01 )?\d\d:\d\d(:\d\d)?$/,
}

/** A sent value as the column stores it; refuses what the column cannot hold. */
const stored = (store: Store, type: ColumnType, value: unknown, label: string): Value => {
  if (value === undefined || value === null || value === '') return null
  const wrong = () => new Refusal(`${label}: буруу утга`)
  if (typeof value !== 'string') throw wrong()
  if (typeof type === 'object') {
    if (!store.all(`SELECT id FROM "${type.ref}" WHERE id = ?`, value).length)
      throw new Refusal(`${label}: бүртгэлгүй утга`)
    return Number(value)
  }
  if (patterns[type] && !patterns[type].test(value)) throw wrong()
  if (type === 'time') return value.replace(/^1999-01-01 /, '').slice(0, 5)
  return type === 'number' ? Number(value) : value
}

const storedFields = (
  model: Model,
  store: Store,
  table: string,
  fields: Record<string, FormField>,
  sent: Dict,
  travelling: string[],
): Row => {
  for (const name of Object.keys(sent))
    if (!fields[name] && !travelling.includes(name)) throw new Refusal(`"${name}" гэсэн талбар энэ маягтад алга`)
  const row: Row = {}
  for (const [path, field] of Object.entries(fields)) {
    const type = model.columnType(table, path)
    if (isGroup(field) || field.of || field.sql || !type) continue
    const label = field.label ?? path
    row[path] = stored(store, type, sent[path], label)
    if (field.required && row[path] === null) throw new Refusal(`${label} талбарыг бөглөнө үү`)
  }
  return row
}

const rowsSent = (group: unknown): Dict[] =>
  Object.entries((group ?? {}) as Dict).flatMap(([key, row]) => (/^\d+$/.test(key) && row ? [row as Dict] : []))

/**
 * Stores what a form sent, whole or not at all. A field that the form has and did not send is empty: forms leave empty
 * values out. Rows that were not sent stay; removed ones say so.
 */
export const saveRecord = (model: Model, store: Store, form: Form, sent: Dict, context: SaveContext): Dict => {
  const record: Dict = storedFields(model, store, form.table, form.fields, sent, [
    'id',
    'setrowwfmstatus',
    'wfmlogdescription',
  ])
  const id = context.mode === 'update' ? Number(sent.id) : undefined
  if (id !== undefined) {
    context.before = store.all(`SELECT * FROM "${form.table}" WHERE id = ?`, id)[0]
    if (!context.before) throw new Refusal('Засах бичлэг олдсонгүй')
  }
  const removed = new Map<string, Value[]>()
  for (const [path, field] of Object.entries(form.fields)) {
    if (!isGroup(field)) continue
    const rows = rowsSent(sent[path])
    const gone = rows.filter((row) => row.rowstate === 'removed').map((row) => Number(row.id))
    removed.set(path, gone)
    const kept = rows.filter((row) => row.rowstate !== 'removed')
    const given = kept.map((row) => ({
      ...storedFields(model, store, field.rows, field.fields ?? {}, row, ['id', 'rowstate']),
      ...(row.id && { id: Number(row.id) }),
    }))
    const sentIds = new Set([...gone, ...given.map((row) => row.id)])
    const others = id ? store.all(`SELECT * FROM "${field.rows}" WHERE "${field.link}" = ?`, id) : []
    const strangers = [...sentIds].filter((sentId) => sentId && !others.some((row) => row.id === sentId))
    if (strangers.length) throw new Refusal(`${field.label ?? path}: мөр олдсонгүй`)
    record[path] = [...others.filter((row) => !sentIds.has(row.id)), ...given]
  }
  const refusal = form.check?.(record, context)
  if (refusal) throw new Refusal(refusal)
  form.complete?.(record, context)

  const groups = Object.entries(form.fields).filter(([, field]) => isGroup(field))
  const own = Object.fromEntries(Object.entries(record).filter(([path]) => !groups.some(([group]) => group === path)))
  const saved = id ?? store.insert(form.table, own)
  if (id !== undefined) store.update(form.table, id, own)
  for (const [path, field] of groups) {
    for (const gone of removed.get(path)!) store.run(`DELETE FROM "${field.rows}" WHERE id = ?`, gone)
    for (const { id: rowId, ...row } of record[path] as Row[])
      rowId ? store.update(field.rows!, rowId, row) : store.insert(field.rows!, { ...row, [field.link!]: saved })
  }
  return readRecord(model, store, form, saved)!
}

export const deleteRecord = (model: Model, store: Store, form: Form, id: Value) => {
  const [row] = store.all(`SELECT * FROM "${form.table}" WHERE id = ?`, id)
  if (!row) throw new Refusal('Устгах бичлэг олдсонгүй')
  const groups = Object.values(form.fields).filter(isGroup)
  const owned = new Set(groups.map(({ rows, link }) => `${rows}.${link}`))
  for (const [table, { columns }] of Object.entries(model.tables))
    for (const [column, type] of Object.entries(columns)) {
      if (typeof type !== 'object' || type.ref !== form.table || owned.has(`${table}.${column}`)) continue
      if (store.all(`SELECT id FROM "${table}" WHERE "${column}" = ? LIMIT 1`, row.id).length)
        throw new Refusal('Энэ бичлэгийг өөр бүртгэлд ашигласан тул устгах боломжгүй')
    }
  for (const { rows, link } of groups) store.run(`DELETE FROM "${rows}" WHERE "${link}" = ?`, row.id)
  store.run(`DELETE FROM "${form.table}" WHERE id = ?`, row.id)
}
