/*
 * Reads, saves and deletes records as a form describes them, including groups of rows kept in
 * other tables, at any depth. Reading selects the single values of a record and then adds its
 * groups by recursion. Saving converts what was sent, merges it with the rows already stored, lets
 * the form check and complete the result, and then writes the record before its rows, since they
 * need its id. `sentFor` carries each row's raw input from the merging to the storing, where the
 * rows below it are handled.
 */
import type { ColumnType, Form, FormField, Row, SaveContext, Value } from '../definitions.ts'
import { type Model, partColumn } from '../model.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { columnSql, pathSql, wireValue } from './query.ts'
import type { Store } from './store.ts'

type Dict = Record<string, any>
/**
 * `rows` is the table that keeps the group's rows and `link` is the column there that holds the
 * owner's id.
 */
type Group = FormField & { rows: string; link: string }
/** A field that holds one value: its path in the record and the column that keeps it. */
type Single = [path: string, column: string, field: FormField]

const isGroup = (field: FormField): field is Group => !!field.rows
/**
 * Flattens a form's fields. A `part` field gives one entry for each inner field, with a dotted
 * path for the record and the column from `partColumn`; groups are left out because their values
 * live in other tables.
 */
export const singles = (fields: Record<string, FormField>): Single[] =>
  Object.entries(fields).flatMap(([path, field]): Single[] => {
    if (isGroup(field)) return []
    if (!field.part) return [[path, path, field]]
    const inner = Object.entries(field.fields ?? {})
    return inner.map(([name, field]) => [`${path}.${name}`, partColumn(path, name), field])
  })
const groupsOf = (fields: Record<string, FormField>) =>
  Object.entries(fields).filter((entry): entry is [string, Group] => isGroup(entry[1]))

/** A record for reading: what it refers to by name, amounts and truth values as people write them. */
const shownSql = (model: Model, table: string, path: string, field: FormField) => {
  // A field with choices shows the display column of the record it refers to, unless the field has
  // SQL of its own.
  const choices = model.choicesOf(table, path, field)
  return choices && !field.sql
    ? pathSql(model.tables, table, `${path}.${model.tables[choices].display ?? 'name'}`)
    : columnSql(model.tables, { table }, path, field)
}
const amount = new Intl.NumberFormat('en-US', { maximumFractionDigits: 2 })
const shownValue = (store: Store, type: ColumnType | undefined, value: Value) => {
  if (type === 'flag') return store.say(value === '1' ? 'Тийм' : 'Үгүй')
  // A reference is no amount, so a numeric id gets no thousands separators. A money value of
  // 1234.5 becomes "1,234.5₮".
  if (typeof value !== 'number' || typeof type === 'object') return wireValue(value)
  return `${amount.format(value)}${type === 'money' ? '₮' : ''}`
}

const readRows = (
  model: Model,
  store: Store,
  table: string,
  fields: Record<string, FormField>,
  by: string,
  id: Value,
  shown: boolean,
): Dict[] => {
  // Fields that have neither a column nor an expression are dropped, since selecting them would
  // fail.
  const own = singles(fields).filter(([, column, field]) => field.of || field.sql || model.columnType(table, column))
  const columns = own.map(([path, column, field]) => {
    // What is going to be saved again stays as it is stored.
    const stored = field.of || field.sql ? columnSql(model.tables, { table }, column, field) : `t."${column}"`
    const sql = shown ? shownSql(model, table, column, field) : stored
    return `, ${sql} AS "${path}"`
  })
  const rows = store.all(`SELECT t.id AS id${columns.join('')} FROM "${table}" t WHERE t."${by}" = ? ORDER BY t.id`, id)
  const types = new Map(own.map(([path, column]) => [path, model.columnType(table, column)]))
  return rows.map((row) => {
    const record: Dict = {}
    for (const [path, value] of Object.entries(row)) {
      // Members without a value are left out.
      if (value === null) continue
      // The alias of a part's column is its dotted path, which is split here to rebuild the nested
      // object.
      const [name, inner] = path.split('.')
      const text = shown && types.has(path) ? shownValue(store, types.get(path), value) : wireValue(value)
      if (inner) record[name] = { ...record[name], [inner]: text }
      else record[name] = text
    }
    return record
  })
}

/** Completes a record by the rows of its groups; rows can have groups too. */
const withGroups = (model: Model, store: Store, all: Record<string, FormField>, record: Dict, shown: boolean): Dict => {
  for (const [path, { rows, fields = {}, link }] of groupsOf(all)) {
    const read = readRows(model, store, rows, fields, link, record.id, shown)
    record[path] = numbered(read.map((row) => withGroups(model, store, fields, row, shown)))
  }
  return record
}

/**
 * Gives null when no record has the id. With `shown` the values are formatted for people; without
 * it they keep the form in which they can be sent back.
 */
export const readRecord = (model: Model, store: Store, form: Form, id: Value, shown = false): Dict | null => {
  const [record] = readRows(model, store, form.table, form.fields, 'id', id, shown)
  return record ? withGroups(model, store, form.fields, record, shown) : null
}

/**
 * A type without a pattern takes any text.
 */
const patterns: Partial<Record<string, RegExp>> = {
  number: /^-?\d+(\.\d+)?$/,
  money: /^-?\d+(\.\d+)?$/,
  whole: /^-?\d+$/,
  flag: /^[01]$/,
  date: /^\d{4}-\d\d-\d\d$/,
  datetime: /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/,
  time: /^(1999-01-01 )?\d\d:\d\d:\d\d$/,
}

/** A sent value as the column stores it; refuses what the column cannot hold. */
const stored = (store: Store, type: ColumnType, value: unknown, label: string): Value => {
  // Missing, null and empty text all mean no value; "0" is a value.
  if (value === undefined || value === null || value === '') return null
  const wrong = () => new Refusal(`${label}: буруу утга`)
  if (typeof value !== 'string') throw wrong()
  if (typeof type === 'object') {
    // The id is returned as the table holds it, not as the text that was sent.
    const [known] = store.all(`SELECT id FROM "${type.ref}" WHERE id = ?`, value)
    if (!known) throw new Refusal(`${label}: бүртгэлгүй утга`)
    return known.id
  }
  if (patterns[type] && !patterns[type].test(value)) throw wrong()
  // Cuts the optional date and the seconds: "1999-01-01 08:30:00" and "08:30:00" both become
  // "08:30".
  if (type === 'time') return value.slice(-8, -3)
  return ['number', 'whole', 'money'].includes(type) ? Number(value) : value
}

/** The table's columns among the sent members. A field that was not sent is empty: forms leave empty values out. */
const storedFields = (
  model: Model,
  store: Store,
  table: string,
  fields: Record<string, FormField>,
  sent: Dict,
  travelling?: string[],
): Row => {
  // `travelling` lists names allowed without being fields. An empty list allows none, while
  // leaving it out turns the check off, as `storeRows` does for rows within rows.
  for (const name of Object.keys(sent))
    if (!fields[name] && travelling && !travelling.includes(name))
      throw new Refusal(`"${name}" гэсэн талбар энэ маягтад алга`)
  const row: Row = {}
  for (const [path, column, field] of singles(fields)) {
    if (field.of || field.sql) continue
    // A field that is no column serves the form's own check and completion.
    const type = model.columnType(table, column) ?? (field.type === 'bigdecimal' ? 'number' : 'text')
    const label = field.label ?? path
    const [name, inner] = path.split('.')
    // The key is the column, not the path. A field that was not sent still gets an entry, null, so
    // an update receives the emptied value too.
    row[column] = stored(store, type, inner ? sent[name]?.[inner] : sent[name], label)
    if (field.required && row[column] === null) throw new Refusal(`${label} талбарыг бөглөнө үү`)
  }
  return row
}

/**
 * Only members with numeric keys are rows; other keys and empty entries are passed over. A plain
 * array works as well, since its indexes are such keys.
 */
const rowsSent = (group: unknown): Dict[] =>
  Object.entries((group ?? {}) as Dict).flatMap(([key, row]) => (/^\d+$/.test(key) && row ? [row as Dict] : []))

/** What was sent for a row, to find the rows of that row when it is stored. */
const sentFor = new WeakMap<Row, Dict>()

/**
 * What becomes of a group's rows: those that were not sent stay, removed ones say so. A row picked from a lookup still
 * carries the id of what it was picked from; only ids of the record's own rows count.
 */
const mergeRows = (
  model: Model,
  store: Store,
  path: string,
  group: Group,
  sent: unknown,
  id: Value | undefined,
  travelling?: string[],
) => {
  // An owner that is not stored yet has no earlier rows, so each sent row counts as new.
  const before = id === undefined ? [] : store.all(`SELECT * FROM "${group.rows}" WHERE "${group.link}" = ?`, id)
  // Compared as text, because ids arrive as text whatever type the table gives. An id that is not
  // among the owner's rows yields undefined: such a row is inserted if kept and ignored if marked
  // removed.
  const known = (row: Dict) => before.find((one) => String(one.id) === String(row.id))?.id
  const given = rowsSent(sent)
  const removed = given.filter((row) => row.rowstate === 'removed').flatMap((row) => known(row) ?? [])
  const kept = given
    .filter((row) => row.rowstate !== 'removed')
    .map((row): Row => {
      const fields = storedFields(model, store, group.rows, group.fields ?? {}, row, travelling)
      const kept = { ...fields, id: known(row) ?? null }
      sentFor.set(kept, row)
      return kept
    })
  // Equal lengths mean that no earlier row is left. With two stored rows and one removed, the
  // other still satisfies the group.
  if (group.required && !kept.length && before.length === removed.length)
    throw new Refusal(`${group.label ?? path}: дор хаяж нэг мөр оруулна уу`)
  const touched = new Set([...removed, ...kept.map((row) => row.id)])
  // Untouched rows are returned as well, so that the form's check and completion see the group as
  // it will be.
  return { removed, rows: [...before.filter((row) => !touched.has(row.id)), ...kept] }
}

/**
 * Works with `deleteRows` from the innermost rows outwards, so no row is left pointing to an owner
 * that is gone.
 */
const deleteRow = (store: Store, { rows, fields = {} }: Group, id: Value) => {
  for (const [, inner] of groupsOf(fields)) deleteRows(store, inner, id)
  store.run(`DELETE FROM "${rows}" WHERE id = ?`, id)
}
const deleteRows = (store: Store, group: Group, owner: Value) => {
  for (const { id } of store.all(`SELECT id FROM "${group.rows}" WHERE "${group.link}" = ?`, owner))
    deleteRow(store, group, id)
}

/** Stores the rows of a group, each with its own rows, which clients send whole. */
const storeRows = (model: Model, store: Store, group: Group, rows: Row[], owner: Value) => {
  for (const kept of rows) {
    // The id is taken out of the values: it decides between update and insert. Only an insert sets
    // the link, as an existing row already has its owner.
    const { id, ...row } = kept
    if (id) store.update(group.rows, id, row)
    const stored = id || store.insert(group.rows, { ...row, [group.link]: owner })
    for (const [path, inner] of groupsOf(group.fields ?? {})) {
      // The raw input is found by the identity of the row object. A form's check or completion
      // must therefore change rows in place; for a copy the inner rows that were sent would not be
      // found.
      const merged = mergeRows(model, store, path, inner, sentFor.get(kept)?.[path], stored)
      for (const gone of merged.removed) deleteRow(store, inner, gone)
      storeRows(model, store, inner, merged.rows, stored)
    }
  }
}

/** Stores what a form sent, whole or not at all, and gives the record as it now is. */
export const saveRecord = (model: Model, store: Store, form: Form, sent: Dict, context: SaveContext): Dict => {
  const travelling = ['id', 'setrowwfmstatus', 'wfmlogdescription']
  const record: Dict = storedFields(model, store, form.table, form.fields, sent, travelling)
  // This changes the caller's context, so the form's check and completion see the new mode too.
  if (form.orInsert && !sent.id) context.mode = 'insert'
  if (context.mode === 'update') {
    context.before = store.all(`SELECT * FROM "${form.table}" WHERE id = ?`, String(sent.id))[0]
    if (!context.before) throw new Refusal('Засах бичлэг олдсонгүй')
  }
  const id = context.before?.id
  const groups = groupsOf(form.fields)
  // Merging only reads. The removed rows are collected here and deleted after the form's check has
  // passed.
  const removed = groups.flatMap(([path, group]) => {
    const merged = mergeRows(model, store, path, group, sent[path], id, ['id', 'rowstate'])
    record[path] = merged.rows
    return merged.removed.map((gone) => [group, gone] as const)
  })
  // Check and completion run on the record with its merged groups, before the first write here.
  // Completion comes second, so the check sees the values as sent.
  const refusal = form.check?.(record, context)
  if (refusal) throw new Refusal(refusal)
  form.complete?.(record, context)

  // Drops the groups and the fields that serve only the check, while a value that completion put
  // under a real column is kept.
  const own: Row = Object.fromEntries(Object.entries(record).filter(([path]) => model.columnType(form.table, path)))
  if (context.mode === 'insert' && model.workflowOf(form.table))
    own.statusid ??= store.all(`SELECT min(id) AS id FROM "${statusTableOf(model, form.table)}"`)[0].id
  const saved = id ?? store.insert(form.table, own)
  if (id !== undefined) store.update(form.table, id, own)
  for (const [group, gone] of removed) deleteRow(store, group, gone)
  for (const [path, group] of groups) storeRows(model, store, group, record[path], saved)
  return readRecord(model, store, form, saved)!
}

/** The records that a form for several of them lists. */
export const readMany = (model: Model, store: Store, form: Form & { many: string }, ids: Value[]): Dict => {
  // The listed rows are records of the form's own table, read by id, not rows of another table. An
  // id without a record adds nothing, and the numbering closes up.
  const fields = form.fields[form.many].fields ?? {}
  return { [form.many]: numbered(ids.flatMap((id) => readRows(model, store, form.table, fields, 'id', id, true))) }
}

/** What was filled in goes into every listed record. */
export const saveMany = (
  model: Model,
  store: Store,
  form: Form & { many: string },
  sent: Dict,
  context: SaveContext,
) => {
  // Converted once and used for each listed record. Fields left empty are in it as null, and no
  // names beyond the form's fields are accepted.
  const record = storedFields(model, store, form.table, form.fields, sent, [])
  const ids = rowsSent(sent[form.many]).map((row) => String(row.id))
  if (!ids.length) throw new Refusal('Бичлэг сонгоно уу')
  for (const id of ids) {
    context.before = store.all(`SELECT * FROM "${form.table}" WHERE id = ?`, id)[0]
    if (!context.before) throw new Refusal('Бичлэг олдсонгүй')
    const refusal = form.check?.(record, context)
    if (refusal) throw new Refusal(refusal)
    store.update(form.table, id, record)
  }
  return { id: ids[0] }
}

/**
 * Expects `statusid` to be a reference; `saveRecord` asks for it only when the table has a
 * workflow.
 */
const statusTableOf = (model: Model, table: string) => (model.columnType(table, 'statusid') as { ref: string }).ref

export const deleteRecord = (model: Model, store: Store, form: Form, id: Value) => {
  const [row] = store.all(`SELECT * FROM "${form.table}" WHERE id = ?`, id)
  if (!row) throw new Refusal('Устгах бичлэг олдсонгүй')
  const groups = groupsOf(form.fields).map(([, group]) => group)
  // Links of the form's own groups do not count as use elsewhere, because those rows are deleted
  // along with the record. Any other column that refers to it stops the deletion.
  const owned = new Set(groups.map(({ rows, link }) => `${rows}.${link}`))
  for (const [table, { columns }] of Object.entries(model.tables))
    for (const [column, type] of Object.entries(columns)) {
      if (typeof type !== 'object' || type.ref !== form.table || owned.has(`${table}.${column}`)) continue
      if (store.all(`SELECT id FROM "${table}" WHERE "${column}" = ? LIMIT 1`, row.id).length)
        throw new Refusal('Энэ бичлэгийг өөр бүртгэлд ашигласан тул устгах боломжгүй')
    }
  // The rows go first, while the record they point to still exists.
  for (const group of groups) deleteRows(store, group, row.id)
  store.run(`DELETE FROM "${form.table}" WHERE id = ?`, row.id)
}
