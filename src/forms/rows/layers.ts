import type { RowDraft } from '@/core/journal'
import { popRoute, pushRoute } from '@/core/navigationRef'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import type { RowRef, UndoPoint } from '@/expressions'
import { publishEditedRow } from '../publish'
import { recordText } from '../recordText'
import { groupPath } from '../rowGroup'
import type { RunningWork } from '../running'
import { type FormSession, forEachForm } from '../session'
import { updateFloat } from '../tabs'

/** A row in the row editor. The user and the row's scripts work on a draft, which its group takes over in the end. */
export interface EditedRow {
  /** Tells it from others on the screen. */
  id: number
  group: FieldMeta
  isNew: boolean
  /** It was opened by itself, after the one before. */
  isNext?: boolean
  ref: RowRef & { draft: RowDraft; undoPoint: UndoPoint }
  /** The row of the group when the draft was made of it. */
  base: Dict
  /** The draft as it was before the user has changed anything, as text. */
  opened: string
  isTouched?: boolean
  /** Tells the members of the form in which the user has changed something since the row was taken over. */
  changedSince?: () => string[]
  /** The last file that was sent before. */
  sentBefore: number
  /** Stops the files for which the user has chosen others. They still come if the row is given up. */
  outdated: (() => void)[]
  /** What its changes have set off. */
  work: RunningWork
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
export type FormLayer = EditedRow | OfferedRows

const isOffer = (layer?: FormLayer): layer is OfferedRows => !!layer && 'list' in layer

const over = forEachForm(() => ({ layers: [] as FormLayer[] }))
export const layersOf = (form: FormSession): FormLayer[] => over(form).layers

/** Each row within the one before it. */
export const editedRows = (form: FormSession) => layersOf(form).filter((layer) => !isOffer(layer)) as EditedRow[]
/** The row whose fields are shown, or will be when the list over them is closed. */
export const editedRow = (form: FormSession) => editedRows(form).at(-1)
export const offeredRows = (form: FormSession): OfferedRows | undefined => {
  const top = layersOf(form).at(-1)
  return isOffer(top) ? top : undefined
}

export const isTyped = ({ isTouched, ref, opened }: EditedRow) => !!isTouched && recordText(ref.draft.record) !== opened

/** The user has changed a part of this row. Given up, the row would take it along: that is asked about first. */
export const notePartChanged = (form: FormSession, around?: RowRef) => {
  const row = editedRows(form).find(({ ref }) => ref === around)
  if (row) row.isTouched = true
}

/** Lays rows over the form, or takes them away. Scripts know what lies there under names of their own. */
const setLayers = (form: FormSession, layers: FormLayer[]) => {
  over(form).layers = layers
  form.now.addRowsModal = layers.length ? true : null
  const offer = offeredRows(form)
  if (offer) Object.assign(form.now, { rowsconfigData: offer.list, addRowsFieldConfig: offer.group })
  const [outer] = editedRows(form)
  publishEditedRow(form, outer ? { [outer.ref.group]: outer.ref.draft.record } : null)
}

const openScreen = (form: FormSession, group: FieldMeta, rowsconfigData: Dict) => {
  form.now.expression = { ...form.expression, groupPath: groupPath(group) }
  updateFloat(form)
  pushRoute('AddRows', { form, fieldConfig: group, rowsconfigData })
}

export const offerRows = (form: FormSession, offer: OfferedRows) => {
  setLayers(form, [...layersOf(form), offer])
  openScreen(form, offer.group, offer.list)
}

/** Shows rows in the row editor, the last one above the others. */
export const editRows = (form: FormSession, rows: EditedRow[]) => {
  const isOpen = !!layersOf(form).length
  setLayers(form, rows)
  if (!isOpen) openScreen(form, rows[0].group, { data: form.now.modalData, config: null })
}

/** Takes away what lies on top. */
export const closeLayer = (form: FormSession) => {
  const offer = offeredRows(form)
  setLayers(form, layersOf(form).slice(0, -1))
  // The rows in the row editor share a screen.
  if (!offer && layersOf(form).length) return
  popRoute()
  updateFloat(form)
}

/** Nothing lies over the form any more; its screens are gone already. */
export const clearLayers = (form: FormSession) => {
  setLayers(form, [])
  updateFloat(form)
}
