import type { Area, Mode, Name } from './definitions.ts'
import { actionTypes, formCommand, metaId } from './metadata/ids.ts'

/** What a name opens, as menus, presses, sections and tabs tell clients, and who may open it. */
export interface Opened {
  name: Name
  kind: keyof typeof actionTypes
  title: string
  id: string
  type: string
  code: string
  area: string
  /** What the user may do in the area; "nothing" is needed before sign-in. */
  right: 'nothing' | 'sees' | 'edits'
}

/** Menus open these kinds by an address. */
const addresses: Partial<Record<Opened['kind'], string>> = {
  indicator: 'indicatorlist',
  method: 'indicatorprocess',
  dashboard: 'indicatordashboard',
  product: 'indicatorproduct',
}

/** A record in the way that menus and tabs point to what they open. */
export const pointer = ({ id, type, kind }: Opened) =>
  addresses[kind]
    ? { actionmetadataid: null, actionmetatypeid: null, weburl: `mdform/${addresses[kind]}/${id}` }
    : { actionmetadataid: id, actionmetatypeid: type, weburl: null }

/** What indicators call the ways to open a record. */
export const methodCodes: Record<Mode, string> = { insert: 'create', update: 'update', view: 'read', delete: 'delete' }
export const allModes: Mode[] = ['insert', 'update', 'view', 'delete']

interface OpenForm {
  name: string
  area: string
  title: string
  modes: Mode[]
  id?: string
  open?: boolean
}

/** A form's first mode can have an id that clients know by number. */
export const formId = (form: Pick<OpenForm, 'name' | 'modes' | 'id'>, mode: Mode) =>
  form.id && mode === form.modes[0] ? form.id : metaId(`form ${form.name}.${mode}`)

const plainKinds = {
  lists: 'list',
  pages: 'page',
  workspaces: 'workspace',
  layouts: 'layout',
  calendars: 'calendar',
  indicators: 'indicator',
  charts: 'chart',
  dashboards: 'dashboard',
} as const

/** Everything in the company that can be opened, by name. */
export const openings = (areas: Record<string, Area>, forms: OpenForm[]) => {
  const all = new Map<Name, Opened>()
  const add = (opened: Opened) => {
    if (all.has(opened.name)) throw new Error(`The name "${opened.name}" opens two things`)
    all.set(opened.name, opened)
  }
  for (const [area, parts] of Object.entries(areas))
    for (const [member, kind] of Object.entries(plainKinds))
      for (const [name, { title }] of Object.entries(parts[member as keyof typeof plainKinds] ?? {})) {
        const id = metaId(`${kind} ${name}`)
        const known = parts.indicators?.[name]?.entries ? 'product' : kind
        const type = actionTypes[known]
        add({ name, kind: known, title, id, type, code: name.toUpperCase(), area, right: 'sees' })
      }
  for (const [area, { indicators = {} }] of Object.entries(areas))
    for (const [name, { title, form }] of Object.entries(indicators))
      for (const mode of forms.find((one) => one.name === form)?.modes ?? []) {
        const id = metaId(`method ${name}.${mode}`)
        const code = formCommand(name, mode)
        const right = mode === 'view' ? 'sees' : 'edits'
        add({ name: `${name}.${mode}`, kind: 'method', title, id, type: actionTypes.method, code, area, right })
      }
  for (const form of forms)
    for (const mode of form.modes)
      add({
        name: `${form.name}.${mode}`,
        kind: 'form',
        title: form.title,
        id: formId(form, mode),
        type: actionTypes.form,
        code: formCommand(form.name, mode),
        area: form.area,
        right: form.open ? 'nothing' : mode === 'view' ? 'sees' : 'edits',
      })
  return all
}
