import { createHash } from 'node:crypto'
import type { Mode } from '../definitions.ts'

/** Metadata ids as servers give them: sixteen digits, the same at every start because they follow from the name. */
export const metaId = (name: string) =>
  `15${(createHash('sha1').update(name).digest().readBigUInt64BE() % 10n ** 14n).toString().padStart(14, '0')}`

/** Under this id the comments and files of a table's records are kept. */
export const structureOf = (table: string) => metaId(`records of ${table}`)

export const kpiId = (template: string) => metaId(`kpi ${template}`)

const suffixes: Record<Mode | 'read', string> = {
  insert: '001',
  update: '002',
  read: '004',
  // A shown record has names where the form has ids.
  view: 'VIEW_004',
  delete: '005',
}

export const formCommand = (form: string, mode: Mode | 'read') => `${form.toUpperCase()}_${suffixes[mode]}`

/** Kinds of things that a name can open, as clients tell them apart. */
export const actionTypes = {
  list: '200101010000016',
  form: '200101010000011',
  calendar: '200101010000027',
  page: '200101010000044',
  workspace: '200101010000034',
  layout: '200101010000036',
  menu: '200101010000025',
  indicator: '123456',
  method: 'dataStandartProcess',
  dashboard: '1060',
  chart: '1070',
  product: 'dataStandartProduct',
}
