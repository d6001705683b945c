/*
 * Puts the areas of the sample company together into one model with lookups by name, id and
 * command. buildModel gathers the menu, tables, lists, forms and workflows, then derives the
 * indexes, openings and indicators, and at the end runs check over the result. The order counts:
 * forms look at tables, openings need the finished forms, and indicators need the openings. open,
 * list and target throw for unknown names, while defined, columnType and workflowOf answer
 * undefined.
 */
import type {
  Area,
  ColumnType,
  Form,
  FormField,
  Indicator,
  List,
  ListColumn,
  MenuEntry,
  Mode,
  Table,
  Workflow,
} from './definitions.ts'
import { formCommand, metaId } from './metadata/ids.ts'
import { allModes, formId, type Opened, openings } from './opens.ts'

export interface KnownList extends List {
  name: string
  id: string
  area: string
  /** Rows of a lookup: every signed-in user may read them. */
  choices?: boolean
}
/**
 * modes is required here although a definition may leave it out; buildModel then puts allModes in
 * its place.
 */
export interface KnownForm extends Form {
  name: string
  area: string
  modes: Mode[]
}
/**
 * list and form are the resolved objects, where the definition has only their names. Both stay
 * undefined for an indicator that names none.
 */
export interface KnownIndicator {
  name: string
  id: string
  area: string
  definition: Indicator
  list?: KnownList
  form?: KnownForm
}
export interface FormTarget {
  form: KnownForm
  mode: Mode
}

/** The column of a form's own table that holds a member of a nested record. */
export const partColumn = (part: string, name: string) => `${part}_${name}`

/** The list that lookups on a table read. */
export const choiceList = (table: string) => `choices of ${table}`
/**
 * workflowOf gets back from the table to the workflow by cutting off this ending, so the two must
 * change together.
 */
const statusTable = (workflow: string) => `${workflow}status`

/**
 * Every table gets such a list, even one without a choice of its own. table.choice is spread after
 * the defaults and so can set another title or sort. Its columns are merged instead: they join the
 * name column, or replace it if they use that key too.
 */
const choicesList = (name: string, table: Table, area: string): KnownList => {
  const display: ListColumn = { label: 'Нэр', at: 1, of: table.display ?? 'name', filter: 'always' }
  return {
    name: choiceList(name),
    id: metaId(choiceList(name)),
    area,
    choices: true,
    title: 'Сонгох',
    table: name,
    sort: 'name asc',
    tickable: true,
    ...table.choice,
    columns: { name: display, ...table.choice?.columns },
  }
}

/** Workflows keep their statuses as records, so that lists can filter and colour by them. */
const statuses = (workflow: Workflow): Table => ({
  columns: { code: 'text', name: 'text', color: 'text' },
  words: ['name'],
  choice: { sort: 'id asc', columns: { color: {} } },
  // The key of a status becomes its code: { new: { name: 'New', color: 'red' } } gives the row {
  // code: 'new', name: 'New', color: 'red' }.
  seed: () => Object.entries(workflow).map(([code, { name, color }]) => ({ code, name, color })),
})

/**
 * A list can give wfmstatusname its own label or slot, but of is written last, so the column reads
 * the status record whatever the list says. The other two columns replace any of the same name.
 */
const withStatus = (columns: Record<string, ListColumn>): Record<string, ListColumn> => ({
  ...columns,
  wfmstatusname: { ...columns.wfmstatusname, of: 'statusid.name' },
  wfmstatuscolor: { of: 'statusid.color' },
  // For conditions: names change with the language.
  wfmstatuscode: { of: 'statusid.code' },
})

/** Shown on the page of a record that follows a workflow. */
const presentStatus: Record<string, FormField> = {
  wfmstatusname: { label: 'Төлөв', of: 'statusid.name', in: ['view'] },
}

/** The menu with the entries that areas add to it. */
const wholeMenu = (areas: Record<string, Area>, first: MenuEntry[]) => {
  // The entries are copied because children is assigned below, and the originals belong to the
  // caller.
  const menu = first.map((entry) => ({ ...entry }))
  for (const { menu: added = [] } of Object.values(areas))
    for (const { under, ...entry } of added) {
      // Folders are sought at the top level only, among the first entries and those added so far.
      // An area can thus add to a folder that an earlier area brought along.
      const folder = under ? (menu.find(({ name }) => name === under) ?? missing(`menu "${under}"`)) : undefined
      // A new array rather than a push: the copies are shallow, so a push would change the
      // children of the caller's own entries.
      if (folder) folder.children = [...(folder.children ?? []), entry]
      else menu.push(entry)
    }
  return menu
}

/** All areas of the company put together, with everything found by name, id and command; mistakes are told at once. */
export const buildModel = (areas: Record<string, Area>, firstMenu: MenuEntry[]) => {
  const menu = wholeMenu(areas, firstMenu)
  const tables: Record<string, Table> = {}
  const lists: Record<string, KnownList> = {}
  const forms: Record<string, KnownForm> = {}
  const workflows: Record<string, Workflow> = {}
  // Names must be unique across all areas, but only within one of the four records: a table and a
  // list may share a name.
  const add = <Item>(all: Record<string, Item>, name: string, item: Item, area: string) => {
    if (all[name]) throw new Error(`"${name}" in "${area}" is defined twice`)
    all[name] = item
  }
  // Within an area, workflows go first because their status tables join the area's tables, and
  // tables go before the forms that look at them.
  for (const [area, parts] of Object.entries(areas)) {
    const ofStatuses: [string, Table][] = []
    for (const [name, workflow] of Object.entries(parts.workflows ?? {})) {
      add(workflows, name, workflow, area)
      ofStatuses.push([statusTable(name), statuses(workflow)])
    }
    // Status tables take the same path as defined tables, so each of them gets a lookup list as
    // well.
    for (const [name, table] of [...ofStatuses, ...Object.entries(parts.tables ?? {})]) {
      add(tables, name, table, area)
      add(lists, choiceList(name), choicesList(name, table, area), area)
    }
    for (const [name, list] of Object.entries(parts.lists ?? {})) {
      const columns = list.workflow ? withStatus(list.columns) : list.columns
      add(lists, name, { ...list, columns, name, area, id: metaId(`list ${name}`) }, area)
    }
    for (const [name, form] of Object.entries(parts.forms ?? {})) {
      // The status field stands before the form's own fields, which win if they define
      // wfmstatusname themselves. It appears only if the table is already known here, from this
      // area or an earlier one.
      const fields = tables[form.table]?.columns.statusid ? { ...presentStatus, ...form.fields } : form.fields
      add(forms, name, { ...form, fields, name, area, modes: form.modes ?? allModes }, area)
    }
  }

  const listsById = new Map(Object.values(lists).map((list) => [list.id, list]))
  const formsById = new Map<string, FormTarget>()
  const commands = new Map<string, { form: KnownForm; mode: Mode | 'read' }>()
  for (const form of Object.values(forms)) {
    for (const mode of form.modes) {
      formsById.set(formId(form, mode), { form, mode })
      commands.set(formCommand(form.name, mode), { form, mode })
    }
    // Reading is a command beside the modes: each form has it, whatever its modes, and it gets no
    // entry in formsById.
    commands.set(formCommand(form.name, 'read'), { form, mode: 'read' })
  }

  // Runs once all forms have their modes filled in. It throws when two things would open under one
  // name, such as a list and a page both called "orders".
  const opened = openings(areas, Object.values(forms))
  const openedById = new Map([...opened.values()].map((one) => [one.id, one]))
  /** What a name opens: the list "orders", the form "order.view", a page, a workspace … */
  const open = (name: string): Opened => opened.get(name) ?? missing(`"${name}" to open`)
  /** The definition behind a page, workspace … with this id. */
  const defined = <
    Kind extends 'pages' | 'workspaces' | 'layouts' | 'calendars' | 'indicators' | 'charts' | 'dashboards',
  >(
    kind: Kind,
    id: unknown,
  ) => {
    // ids are kept as text, so a number is turned into text before the search.
    const found = openedById.get(String(id))
    // The kind must fit as well: the id of a page, asked for among workspaces, gives undefined
    // just as an unknown id does.
    const definition = found && areas[found.area][kind]?.[found.name]
    return definition && { ...found, definition: definition as NonNullable<Area[Kind]>[string] }
  }

  const indicators = new Map<string, KnownIndicator>()
  for (const [area, parts] of Object.entries(areas))
    for (const [name, definition] of Object.entries(parts.indicators ?? {})) {
      const { id } = open(name)
      const list = definition.list ? (lists[definition.list] ?? missing(`list "${definition.list}"`)) : undefined
      const form = definition.form ? (forms[definition.form] ?? missing(`form "${definition.form}"`)) : undefined
      // Keyed by the id that open gives, which is why indicators are built after the openings.
      indicators.set(id, { name, id, area, list, form, definition })
    }

  const list = (name: string) => lists[name] ?? missing(`list "${name}"`)
  /** "order.view" */
  const target = (name: string): FormTarget => {
    // The part before the dot is the form, the part after it the mode. A name without a dot has no
    // mode and throws like one with a mode that the form does not offer.
    const [form, mode] = name.split('.')
    const known = forms[form] ?? missing(`form "${form}"`)
    if (!known.modes.includes(mode as Mode)) missing(`mode "${mode}" of form "${form}"`)
    return { form: known, mode: mode as Mode }
  }
  const columnType = (table: string, column: string): ColumnType | undefined => tables[table]?.columns[column]
  /** The table whose records a field chooses from. */
  const choicesOf = (table: string, column: string, field: { choices?: string; of?: string }) => {
    // choices on the field itself come first, then the table that the column refers to. With of
    // the value comes from elsewhere, so the column of the same name is not asked.
    const type = field.of ? undefined : columnType(table, column)
    return field.choices ?? (typeof type === 'object' ? type.ref : undefined)
  }
  /** The workflow that a table's records follow. */
  const workflowOf = (table: string) => {
    // A statusid that refers to "orderstatus" leads to the workflow "order". Tables without such a
    // column, or with a plain type there, follow none.
    const type = columnType(table, 'statusid')
    return typeof type === 'object' ? workflows[type.ref.replace(/status$/, '')] : undefined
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
    areas,
    opened,
    openedById,
    indicators,
    open,
    defined,
    list,
    target,
    columnType,
    choicesOf,
    workflowOf,
  }
  // Comes last because check calls the model's own lookups.
  check(model)
  return model
}

export type Model = ReturnType<typeof buildModel>

/**
 * Returning never lets it stand after ?? without adding anything to the type of the value looked
 * up.
 */
const missing = (what: string): never => {
  throw new Error(`The sample company has no ${what}`)
}

/**
 * Stops at the first name that leads nowhere. Calls to open, target and list are made only because
 * they throw; their results are dropped.
 */
const check = (model: Model) => {
  const table = (name: string) => model.tables[name] ?? missing(`table "${name}"`)
  for (const { columns } of Object.values(model.tables))
    for (const type of Object.values(columns)) if (typeof type === 'object') table(type.ref)
  // Calls itself for the fields of nested rows, so paths inside them must be lower case too and
  // their choices must name known tables.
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
    const { columns } = table(list.table)
    // A list without a sort counts as sorted by id, which is accepted without a look at the
    // columns. For "total desc" a column total must exist in the table or in the list.
    const [sorted = 'id'] = list.sort?.split(' ') ?? []
    if (sorted !== 'id' && !columns[sorted] && !list.columns[sorted]) missing(`column "${sorted}" to sort by`)
    if (list.form && !model.forms[list.form]) missing(`form "${list.form}"`)
    if (list.workflow && !model.workflows[list.workflow]) missing(`workflow "${list.workflow}"`)
    for (const button of list.buttons ?? []) model.target(button.form)
    for (const { open } of list.press ?? []) model.open(open)
  }
  // The codes in next must be statuses of the same workflow, while form may be anything that
  // model.open knows.
  for (const statuses of Object.values(model.workflows))
    for (const { next = [], form } of Object.values(statuses)) {
      for (const code of next) if (!statuses[code]) missing(`status "${code}"`)
      if (form) model.open(form)
    }
  const menus = (entries: MenuEntry[]) => {
    for (const entry of entries) {
      if (entry.open) model.open(entry.open)
      menus(entry.children ?? [])
    }
  }
  menus(model.menu)
  for (const { definition } of model.indicators.values())
    for (const { open } of [...(definition.steps ?? []), ...(definition.entries ?? [])]) model.open(open)
  for (const { charts } of Object.values(model.areas).flatMap(({ dashboards = {} }) => Object.values(dashboards))) {
    for (const name of charts) model.open(name)
  }
  for (const { pages = {}, workspaces = {}, layouts = {}, calendars = {} } of Object.values(model.areas)) {
    for (const section of Object.values(pages).flatMap(({ sections }) => sections)) {
      if (section.open) model.open(section.open)
      if (section.more) model.open(section.more.open)
    }
    for (const { tabs, first } of Object.values(workspaces)) {
      // workspaceMetadata would quietly start with the first tab if this name were wrong, so it is
      // stopped here.
      if (first && !tabs.some(({ name }) => name === first)) missing(`tab "${first}"`)
      for (const tab of tabs) model.open(tab.open)
    }
    for (const chart of Object.values(layouts).flatMap(({ charts }) => charts)) model.list(chart.list)
    for (const calendar of Object.values(calendars)) model.list(calendar.list)
  }
}
