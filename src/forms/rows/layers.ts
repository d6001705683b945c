import { popRoute, pushRoute } from '@/core/navigationRef'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { readPath } from '@/core/values'
import { publishEditedRow } from '../publish'
import { recordText } from '../recordText'
import { groupPath } from '../rowGroup'
import { type FormSession, formsNow } from '../session'
import { updateFloat } from '../tabs'

/** A row in the row editor; an index behind the last row stands for a new one. */
export interface EditedRow {
  group: FieldMeta
  index: number
  isNew: boolean
  /** The record when it was opened, as text. */
  opened: string
  /** Its number by now. */
  indexNow: () => number
  /** The group of a row within an edited row. The row takes its place there until it is done: scripts find it so. */
  rows?: unknown
  /** The form as it was: what the row's scripts have made of it is given up with the row. */
  before?: Dict
}

/** A list to pick rows from. */
export interface OfferedRows {
  group: FieldMeta
  /** The lookup field of the group; what is picked becomes its value. */
  field: FieldMeta
  list: ScreenLoad
  /** The user has picked or given up rows. */
  hasPicked: boolean
}

/** What lies over a form: rows in the row editor, each within the one before it, then perhaps a list to pick from. */
export type Layer = EditedRow | OfferedRows

const isOffer = (layer?: Layer): layer is OfferedRows => !!layer && 'list' in layer

/** Each row within the one before it. */
export const editedRows = ({ layers }: FormSession) => layers.filter((layer) => !isOffer(layer)) as EditedRow[]
/** The row whose fields are shown, or will be when the list over them is closed. */
export const editedRow = (form: FormSession) => editedRows(form).at(-1)
export const offeredRows = ({ layers }: FormSession): OfferedRows | undefined => {
  const top = layers.at(-1)
  return isOffer(top) ? top : undefined
}

export const isTyped = (form: FormSession, { group, opened }: EditedRow) =>
  recordText(readPath(form.now.modalData, groupPath(group))) !== opened

/** Lays rows over the form, or takes them away. Scripts know what lies there under names of their own. */
const setLayers = (form: FormSession, layers: Layer[]) => {
  form.layers = layers
  form.now.addRowsModal = layers.length ? true : null
  const offer = offeredRows(form)
  if (offer) Object.assign(form.now, { rowsconfigData: offer.list, addRowsFieldConfig: offer.group })
}

const openScreen = (form: FormSession, group: FieldMeta, rowsconfigData: Dict) => {
  form.now.expression = { ...form.expression, groupPath: groupPath(group) }
  updateFloat(form)
  pushRoute('AddRows', { form, fieldConfig: group, rowsconfigData })
}

const closeScreen = (form: FormSession) => {
  popRoute()
  updateFloat(form)
}

export const offerRows = (form: FormSession, offer: OfferedRows) => {
  // A row that was edited before counts in no total any more.
  if (!form.layers.length) form.now.modalData = undefined
  setLayers(form, [...form.layers, offer])
  openScreen(form, offer.group, offer.list)
}

/** Shows rows in the row editor, the last one above the others. */
export const editRows = (form: FormSession, rows: EditedRow[], data = form.now.modalData) => {
  const isOpen = !!form.layers.length
  setLayers(form, rows)
  publishEditedRow(form, data)
  if (!isOpen) openScreen(form, rows[0].group, { data, config: null })
}

/** Takes away what lies on top. */
export const closeLayer = (form: FormSession) => {
  const offer = offeredRows(form)
  setLayers(form, form.layers.slice(0, -1))
  // The rows in the row editor share a screen.
  if (offer || !form.layers.length) closeScreen(form)
  else publishEditedRow(form)
}

/** Another screen takes the place of what lies over the open one's forms. It comes back with them. */
export const hideLayers = () => {
  for (const form of formsNow()) {
    if (!form.layers.length) continue
    form.now.addRowsModal = null
    updateFloat(form)
  }
}
