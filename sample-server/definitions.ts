/**
 * What the sample company is made of. Each file under company/ is one area (customers, orders, requests …) and says
 * in a few lines which records, lists and forms it has; tables, metadata answers, queries, rights and saves follow.
 *
 * To add a screen:
 * 1. records: `tables: { car: { columns: { plate: 'text', driverid: { ref: 'employee' } }, seed: () => [{ plate: '1234 УБА' }] } }`
 * 2. a list: `lists: { cars: { title: 'Машин', table: 'car', theme: 'DV_theme7', form: 'car', columns: {
 *      plate: { label: 'Дугаар', at: 1, filter: 'always' }, driver: { label: 'Жолооч', at: 2, of: 'driverid.name' } } } }`
 *    `form` gives it the buttons add, edit and delete, and opens the record when a row is pressed.
 * 3. a form: `forms: { car: { title: 'Машин', table: 'car', fields: { plate: { label: 'Дугаар', required: true },
 *      driverid: { label: 'Жолооч' } } } }`. A column that refers to another table becomes a lookup by itself.
 * 4. a page of sections: `pages: { garage: { title: 'Гараж', sections: [{ open: 'cars', title: 'Машин', limit: 5 }] } }`,
 *    tabs: `workspaces: { fleet: { title: 'Тээвэр', tabs: [{ name: 'Машин', open: 'cars' }] } }`,
 *    charts over lists: `layouts`, a list as a calendar: `calendars`.
 * 5. the same records through the server's second family of commands: `indicators: { fleetchecks: { title: 'Үзлэг',
 *    list: 'checks', form: 'check', steps: […] } }` opens as "fleetchecks" and "fleetchecks.insert"; `charts` and
 *    `dashboards` belong to them.
 * 6. a menu entry: `menu: [{ under: 'Ажил', name: 'Машин', icon: 'fa-car', open: 'cars' }]`. Whatever opens has one name,
 *    and opens.ts alone knows its id, its kind and the right that it needs: menus, presses, sections and tabs name it.
 * 7. a new file is named in company/index.ts. Its area is open to the users `bold` and `tuya` in their first branch;
 *    company/users.ts gives it to others.
 * 8. English names of labels: `english: { Машин: 'Cars' }`, unless company/english.ts has them. Columns that hold words
 *    such as kinds are named in the table's `words`. A test tells what has no English name yet.
 *
 * Ids and command names follow from the names (metadata/ids.ts): list "cars", form "car", its commands "CAR_001"
 * (insert), "CAR_002" (update), "CAR_004" (read) and "CAR_005" (delete). The records are made anew when the columns
 * or the seed of any table change.
 */

export type Value = string | number | null
export type Row = Record<string, Value>

export type ColumnType =
  'text' | 'html' | 'number' | 'whole' | 'money' | 'flag' | 'date' | 'datetime' | 'time' | 'file' | { ref: string }

export interface Table {
  /** Every table also has an `id`. */
  columns: Record<string, ColumnType>
  /** The column that names a record in lookups; "name" when absent. */
  display?: string
  /** Columns that hold words of the company, such as statuses and kinds: users read them in their own language. */
  words?: string[]
  /** What the list of lookup rows shows and carries beside the name. Forms can copy any of it. */
  choice?: { theme?: string; columns: Record<string, ListColumn>; sort?: string }
  /**
   * The records of a new database; `rows` gives those of other tables. Ids follow from the places; a reference within
   * the table is such a place, counted from 1.
   */
  seed: (rows: (table: string) => Row[]) => Row[]
  /** Columns to search fast by. */
  index?: string[]
}

/** Where a field is shown and how; the same members serve columns of lists and fields of forms. */
interface Shown {
  /** No label: the field travels with the record and is not drawn. */
  label?: string
  /** Slot of the theme template. */
  at?: number
  /** Wire data type when it does not follow from the column: "qrcode", "description", "button" … */
  type?: string
  render?: string
  /** Options in the server's object notation: `{style: {color: 'red'}}` with apostrophes. */
  options?: string
  width?: number
  /** Further members of the field record, as they go over the wire. */
  more?: Record<string, unknown>
}

export interface ListColumn extends Shown {
  /** Path from the record: "customerid.name" follows the reference. The column's own name when absent. */
  of?: string
  /** SQL over the record `t`, for what no path gives. Never made of outside input. */
  sql?: string
  /**
   * A criterion: always shown above the list, in the panel that the filter icon opens (a list that has such ones never
   * shows the others), or for drill-downs and scripts only.
   */
  filter?: 'always' | 'advanced' | 'silent'
  /** What a typed text is searched in, when that is more than the column shows: SQL over the record `t`. */
  search?: string
  /** The condition of a criterion that is more than "equals" or "contains": SQL with one `?` for the value. */
  condition?: string
  /** How a lookup criterion chooses: "combo" (default), "popup", "label", "button", "icon". */
  choose?: string
  /** The table whose records are the choices, when the column itself is no reference. */
  choices?: string
  default?: string
  total?: 'sum' | 'avg' | 'count' | 'min' | 'max'
  /** Marks the columns of a tree: the record, its parent, its name. */
  tree?: 'id' | 'parent' | 'name'
}

export interface Press {
  open: Name
  /** Condition over the row: `status=='new' && amount > 100`. The last one that holds wins. */
  when?: string
  /** Parameter of the target: column of the row. `{ id: 'id' }` when absent. */
  give?: Record<string, string>
  /** Only for a press on this column. */
  column?: string
}

export interface Button {
  label: string
  /** The form and its mode: "order.insert", "order.delete". */
  form: string
  icon?: string
  style?: string
  /** Condition over the row, "#" and the message for the user. */
  when?: string
  advanced?: string
  confirm?: boolean
  /** Parameter of the form: column of the row. None makes it a button of the list's header. */
  give?: Record<string, string>
  more?: Record<string, unknown>
}

export interface List {
  title: string
  table: string
  theme?: string
  columns: Record<string, ListColumn>
  /** Fixed condition, SQL over the record `t`. */
  where?: string
  /** "orderdate desc" */
  sort?: string
  group?: string
  /** Gives the list the usual buttons of this form, as far as the form has these modes. */
  form?: string
  /** Which rows these buttons change or delete: a condition over the row, and behind "#" what is said when it fails. */
  changes?: string
  buttons?: Button[]
  press?: Press[]
  /** Name of a workflow: rows can change their status. The list gets a column `wfmstatusname` for a slot of its own. */
  workflow?: string
  /** Only records whose column, this one, names the signed-in employee. */
  mine?: string
  refresh?: number
  basket?: boolean
  tickable?: boolean
  /** Further members of the grid options and of the link record: `{ widgetconfig: '…', detaultviewer: 'gmap' }`. */
  style?: Record<string, unknown>
  link?: Record<string, unknown>
}

export interface FormField extends Shown {
  /** Only in these modes of the form. */
  in?: Mode[]
  required?: boolean
  default?: string
  /** Where a lookup takes its choices from, when the column itself is no reference. */
  choices?: string
  /** "combo" (default), "popup", "combo_with_popup", "label", "radio", "button". */
  choose?: string
  /** In row groups: columns of a picked record that its row takes over, `{ price: 'saleprice' }`. */
  copy?: Record<string, string>
  /** Filters the choices by other fields: `{ categoryid: 'categoryid' }`, column of the choices: field. */
  narrow?: Record<string, string>
  /** Rows of this table belong to the record by their column `link`. */
  rows?: string
  link?: string
  /** Its `fields` form one nested record; column "contact_phone" of the form's own table holds "contact.phone". */
  part?: boolean
  fields?: Record<string, FormField>
  theme?: string
  tab?: string
  /** Computed when read: path or SQL as in lists. Never saved. */
  of?: string
  sql?: string
}

export type Mode = 'insert' | 'update' | 'view' | 'delete'

export interface Expressions {
  functions?: string
  load?: string
  change?: string
  save?: string
}

export interface Form extends Expressions {
  title: string
  table: string
  theme?: string
  /** Theme of the mode "view", which shows names and formatted amounts as plain texts. */
  viewtheme?: string
  fields: Record<string, FormField>
  /** All four when absent. */
  modes?: Mode[]
  /** Titles by mode; `title` when absent. */
  titles?: Partial<Record<Mode, string>>
  button?: string
  confirm?: boolean
  message?: string
  /**
   * The form changes several records at once: this group of it lists them, and what else is filled in goes into each.
   * Made for buttons of lists whose rows can be ticked.
   */
  many?: string
  /** An update without an id adds a record. */
  orInsert?: boolean
  /** After a save the insert form opens again for the next record. */
  again?: boolean
  /** Records take comments and attached files. */
  remarks?: boolean
  /** Refuses a save with this text. `record` holds the values as they will be stored, row groups as lists. */
  check?: (record: Record<string, any>, context: SaveContext) => string | undefined
  /** Whom a new record concerns: this employee is told. */
  notice?: (record: Record<string, any>) => { to: Value; text: string } | undefined
  /** Completes the record before it is stored: numbers, totals, who and when. */
  complete?: (record: Record<string, any>, context: SaveContext) => void
  options?: string
  /** A fixed id for the form's first mode, for forms that clients know by number. */
  id?: string
  /** Of employees: everybody sees their own record here, and no other. */
  own?: boolean
  /** Usable before sign-in. */
  open?: boolean
  /** Further members of the process record. */
  more?: Record<string, unknown>
}

export interface SaveContext {
  mode: Mode
  employeeid: Value
  now: string
  /** The stored record before an update. */
  before?: Row
  /** Reads records with bound parameters. */
  find: (sql: string, ...values: Value[]) => Row[]
  /** Changes other records along with the save. */
  change: (sql: string, ...values: Value[]) => unknown
}

export interface Status {
  name: string
  color: string
  /** Label of the action that leads here. */
  action: string
  /** Statuses that can follow. */
  next?: string[]
  /** Asks for a description, or insists on one. */
  describe?: 'ask' | 'must'
  /** Opens this form, or this method of an indicator, instead of asking. */
  form?: Name
  /** Column of the record that names the one employee who may set this status. */
  by?: string
}

/**
 * Statuses by code, the first one that of new records. A workflow "order" makes the table "orderstatus"; its records
 * refer to it by their column `statusid`.
 */
export type Workflow = Record<string, Status>

/** What a name opens: "orders" (a list, page, workspace …) or "order.view" (a form and its mode). See opens.ts. */
export type Name = string

/** One part of a page, drawn under its own title. */
export interface Section {
  /** What it shows; `menu` shows the entries of a menu as cards: "Борлуулалт", or "Борлуулалт/Тайлан" further in. */
  open?: Name
  menu?: string
  title?: string
  /** Makes the section a tab of the page. */
  tab?: string
  /** The entries of this product menu as a list. */
  module?: Name
  /** A text at the right end of the title, and what it opens. */
  more?: { label: string; open: Name }
  /** So many rows of its list at most. */
  limit?: number
  /** Loaded again when the user comes back to the page. */
  reload?: boolean
  /** Theme code for the section's content, and the slots into which its fields go there. */
  theme?: string
  slots?: Record<string, number>
  /** Size names may stand for numbers: `{ height: 'heightPixel(120)' }`. */
  style?: Record<string, unknown>
}

/** Sections one under the other. Users see those that their rights open. */
export interface Page {
  title: string
  sections: Section[]
  style?: Record<string, unknown>
}

/** Screens side by side as tabs. */
export interface Workspace {
  title: string
  /** Code of the tab bar: "theme1" … */
  theme?: string
  tabs: Tab[]
  /** Name of the tab that opens first. */
  first?: string
}

export interface Tab {
  name: string
  icon?: string
  open: Name
  /**
   * Filters the tab's list by the row that the workspace was opened from, `{ customerid: 'id' }`: column of the list:
   * column of the row. New records begin with it.
   */
  give?: Record<string, string>
  /** A list whose first row says in its column "count" how much is in there. */
  count?: string
}

/** Charts over lists. */
export interface Layout {
  title: string
  charts: {
    title: string
    list: string
    /** Columns of the list. */
    labels: string
    values: string
    /** "line", "barChart", "pie" … */
    diagram: string
    /** Column of the list: value, or a word such as "sysdate". */
    filter?: Record<string, string>
  }[]
}

/** A list as a calendar. It filters by the columns "filterstartdate" and "filterenddate". */
export interface Calendar {
  title: string
  list: string
  /** Columns of the list that say when a row begins and ends. */
  start: string
  end: string
}

/** The server's second kind of description: the rows of a list and the records of a form under one name. */
export interface Indicator {
  title: string
  list?: string
  form?: string
  /** In place of these: a menu of what other names offer, each with a picture and a sign for small places. */
  entries?: { name: string; open: Name; group: string; icon: string; sign?: string }[]
  /** Shown below a record: what belongs to it in another indicator, by that one's column. */
  related?: { title: string; open: Name; by: string }[]
  /** The rows of this group of the form are filled in on forms of their own: "spareparts.insert". */
  details?: { path: string; open: Name }
  /** Each record is a request that goes through these steps, under tabs. */
  steps?: Step[]
  /** A press on a record offers these forms, in this order. */
  flow?: { name: string; icon: string; open: Name }[]
  /** Script that runs after a save. */
  after?: string
}

export interface Step {
  name: string
  tab: string
  group?: string
  /** The form that does the step; `orInsert` lets it open what was done before. */
  open: Name
  /** Condition over the request: `state=='broken'`. */
  when?: string
}

export interface Chart {
  title: string
  /** SQL for what it draws; the option finds the rows as its data set. */
  rows: string
  /** An ECharts option. A member `…_main: '{digital}'` shortens long numbers in the member of that name. */
  option: Record<string, unknown>
  /** Its option arrives cut off: a chart that clients have to do without. */
  damaged?: boolean
}

export interface Dashboard {
  title: string
  charts: string[]
  /** The client draws a chat in place of the charts. */
  chat?: boolean
}

/** A grid that a form draws for its group "kpidmdtl": on each page the same cells for every measure. */
export interface KpiTemplate {
  title: string
  pages: {
    name: string
    /** Names of the measures by their codes. */
    indicators: Record<string, string>
    /** By the column of the group that keeps the value. */
    cells: Record<string, { label?: string; show: string; required?: boolean; choices?: string; value?: string }>
  }[]
}

export interface Area {
  tables?: Record<string, Table>
  lists?: Record<string, List>
  forms?: Record<string, Form>
  workflows?: Record<string, Workflow>
  pages?: Record<string, Page>
  workspaces?: Record<string, Workspace>
  layouts?: Record<string, Layout>
  calendars?: Record<string, Calendar>
  indicators?: Record<string, Indicator>
  charts?: Record<string, Chart>
  dashboards?: Record<string, Dashboard>
  /** English names of its labels and titles; company/english.ts has the common ones. */
  english?: Record<string, string>
  kpis?: Record<string, KpiTemplate>
  /** Entries for the menu, each at the end of the entry `under`, or of the first level. */
  menu?: (MenuEntry & { under?: string })[]
}

export interface MenuEntry {
  name: string
  icon?: string
  picture?: string
  open?: Name
  children?: MenuEntry[]
  position?: 'vertical' | 'horizontal'
  /** Where among its children one shows all of them as cards: for folders that hold more than people find otherwise. */
  cards?: 'first' | 'last'
  /** The menu opens with this password. */
  password?: string
  /** Area that the user has to be allowed to change, beside what `open` calls for. */
  right?: string
  theme?: string
  /** The page at which users start whose rights name its area: in place of all menus they see this one. */
  first?: boolean
  /** Further members of the menu record. */
  more?: Record<string, unknown>
}
