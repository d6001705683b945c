import type { Area, ColumnType, Form, FormField, List, MenuEntry, Mode, Table, Workflow } from './definitions.ts'
import { formCommand, metaId } from './metadata/ids.ts'

export interface KnownList extends List {
  name: string
  id: string
  area: string
}
export interface KnownForm extends Form {
  name: string
  area: string
  modes: Mode[]
}
export interface FormTarget {
  form: KnownForm
  mode: Mode
}

export const formId = (form: KnownForm, mode: Mode) =>
  mode === 'insert' && form.id ? form.id : metaId(`form ${form.name}.${mode}`)

/** The list that lookups on a table read: its id, its name and what the table says forms may copy. */
export const choiceList = (table: string) => `choices of ${table}`

/** All areas of the company put together, with everything found by name, id and command; mistakes are told at once. */
export const buildModel = (areas: Record<string, Area>, menu: MenuEntry[]) => {
  const tables: Record<string, Table> = {}
  const lists: Record<string, KnownList> = {}
  const forms: Record<string, KnownForm> = {}
  const workflows: Record<string, Workflow> = {}
  const add = <Item>(all: Record<string, Item>, name: string, item: Item, area: string) => {
    if (all[name]) throw new Error(`"${name}" in "${area}" is defined twice`)
    all[name] = item
  }
  for (const [area, parts] of Object.entries(areas)) {
    for (const [name, table] of Object.entries(parts.tables ?? {})) {
      add(tables, name, table, area)
      const extra = Object.fromEntries((table.choice ?? []).map((column) => [column, { label: column }]))
      const columns = {
        name: { label: 'Нэр', at: 1, of: table.display ?? 'name', filter: 'always' as const },
        ...extra,
      }
      const choices = choiceList(name)
      add(
        lists,
        choices,
        { name: choices, id: metaId(choices), area, title: 'Сонгох', table: name, columns, sort: 'name' },
        area,
      )
    }
    for (const [name, list] of Object.entries(parts.lists ?? {}))
      add(lists, name, { ...list, name, area, id: list.id ?? metaId(`list ${name}`) }, area)
    for (const [name, form] of Object.entries(parts.forms ?? {}))
      add(forms, name, { ...form, name, area, modes: form.modes ?? ['insert', 'update', 'view', 'delete'] }, area)
    for (const [name, workflow] of Object.entries(parts.workflows ?? {})) add(workflows, name, workflow, area)
  }

  const listsById = new Map(Object.values(lists).map((list) => [list.id, list]))
  const formsById = new Map<string, FormTarget>()
  const commands = new Map<string, { form: KnownForm; mode: Mode | 'read' }>()
  for (const form of Object.values(forms)) {
    for (const mode of form.modes) {
      formsById.set(formId(form, mode), { form, mode })
      if (mode !== 'view') commands.set(formCommand(form.name, mode), { form, mode })
    }
    commands.set(formCommand(form.name, 'read'), { form, mode: 'read' })
  }

  const list = (name: string) => lists[name] ?? missing(`list "${name}"`)
  /** "order.view" */
  const target = (name: string): FormTarget => {
    const [form, mode] = name.split('.')
    const known = forms[form] ?? missing(`form "${form}"`)
    if (!known.modes.includes(mode as Mode)) missing(`mode "${mode}" of form "${form}"`)
    return { form: known, mode: mode as Mode }
  }
  const columnType = (table: string, column: string): ColumnType | undefined => tables[table]?.columns[column]
  /** The table whose records a field chooses from. */
  const choicesOf = (table: string, column: string, field: { choices?: string; of?: string }) => {
    const type = field.of ? undefined : columnType(table, column)
    return field.choices ?? (typeof type === 'object' ? type.ref : undefined)
  }

  const model = {
    tables,
    lists,
    forms,
    workflows,
    menu,
    listsById,
    formsById,
    commands,
    list,
    target,
    columnType,
    choicesOf,
  }
  check(model)
  return model
}

export type Model = ReturnType<typeof buildModel>

const missing = (what: string): never => {
  throw new Error(`The sample company has no ${what}`)
}

const check = (model: Model) => {
  const table = (name: string) => model.tables[name] ?? missing(`table "${name}"`)
  for (const { columns } of Object.values(model.tables))
    for (const type of Object.values(columns)) if (typeof type === 'object') table(type.ref)
  const fields = (name: string, all: Record<string, FormField>) => {
    for (const [path, field] of Object.entries(all)) {
      if (path !== path.toLowerCase()) throw new Error(`Field "${path}" of ${name}: paths are lower case`)
      if (field.choices) table(field.choices)
      if (field.rows) {
        table(field.rows)
        fields(name, field.fields ?? {})
      }
    }
  }
  for (const form of Object.values(model.forms)) {
    table(form.table)
    fields(`form "${form.name}"`, form.fields)
  }
  for (const list of Object.values(model.lists)) {
    table(list.table)
    if (list.form && !model.forms[list.form]) missing(`form "${list.form}"`)
    if (list.workflow && !model.workflows[list.workflow]) missing(`workflow "${list.workflow}"`)
    for (const button of list.buttons ?? []) model.target(button.form)
    for (const { open } of list.press ?? []) open.includes('.') ? model.target(open) : model.list(open)
  }
  const menus = (entries: MenuEntry[]) => {
    for (const entry of entries) {
      if (entry.list) model.list(entry.list)
      if (entry.form) model.target(entry.form)
      menus(entry.children ?? [])
    }
  }
  menus(model.menu)
}
