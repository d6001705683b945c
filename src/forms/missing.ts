import { type FieldPlace, fieldName, fieldPath, readField } from '@/controls/field'
import { askDelete, CustomAlert } from '@/core/dialogs'
import { translate } from '@/core/language'
import { asTyped, isMissing, isRequired, missingMessage, wantsNoRow } from '@/core/save'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, identityOf, isOn, isRowKey, isSameRow, lower, readPath } from '@/core/values'
import { getRowItems } from '@/themes'
import { isFilledByFiles } from './files/attachments'
import { cellName, factsOf, indicatorsOf, type KpiTemplateConfig, pagesOf } from './kpi/template'
import { publishData } from './publish'
import { groupOver, groupPath, numberedPlace, partsOf, rowGroupsOf, rowsOf } from './rowGroup'
import { editedRow, layersOf } from './rows/layers'
import { groupNow, refAround } from './rows/openGroups'
import { type FormSession, forEachForm, formOf } from './session'
import { type Transfer, transfersOf } from './transfers'

/** Tells the user why nothing is saved. */
export const refuse = (message: unknown, handler?: () => unknown): false => {
  CustomAlert.follow({ type: 'alert', messageTitle: 'error', message, handler })
  return false
}

const lacks = (form: FormSession, field: FieldMeta, value: unknown, ...rows: Dict[]) =>
  isMissing(field, asTyped(value)) && isRequired(field, form.expression, ...rows) && !isFilledByFiles(form, field)

const columnsOf = ({ config }: FormSession, group: FieldMeta) => getRowItems(group, asList<FieldMeta>(config.attrLink))

const isRows = ({ datatype, recordtype }: FieldMeta) => datatype === 'group' && recordtype === 'rows'

/** The rows of such a group are the answers of a KPI template; gives the name of the first cell that lacks one. */
const lackingAnswer = (form: FormSession, group: FieldMeta, template?: KpiTemplateConfig): string | undefined => {
  const required = columnsOf(form, group).filter((field) => isRequired(field, form.expression))
  const names = new Set(required.map(fieldName))
  for (const indicator of pagesOf(template).flatMap(indicatorsOf)) {
    const fact = factsOf(indicator).find(
      (fact) => names.has(lower(fact.parampath)) && isMissing(fact, asTyped(fact.defaultvalue)),
    )
    if (fact) return cellName(indicator, fact)
  }
}

/** A group without rows is not saved when one of its columns is required; one within a row, when it is required itself. */
const lacksRows = (form: FormSession, group: FieldMeta, value: unknown) => {
  const template = (value as Dict)?.kpiConfig
  if (template) return !!lackingAnswer(form, group, template)
  if (isFilledByFiles(form, group)) return false
  const isAlone = groupOver(form.config, groupPath(group)) || wantsNoRow(group, form.expression)
  const asked = isAlone ? [group] : [group, ...columnsOf(form, group)]
  return !rowsOf(value).length && asked.some((field) => isRequired(field, form.expression))
}

/** The row and those around it, the outermost first. */
const rowsOver = ({ index, within = '' }: NonNullable<FieldPlace['row']>): Dict[] =>
  [index, ...within.split('.').filter(isRowKey)].map((rowsIndex) => ({ rowsIndex }))

export const complaintAt = (place: FieldPlace, field: FieldMeta): string | undefined => {
  const form = formOf(place.config())
  // Nobody has had the chance yet to fill a new row in.
  if (!form.isRefused || (place.kind === 'rowEditor' && editedRow(form)?.isNew)) return undefined
  const value = readField(place, field)
  return (
    isRows(field)
      ? lacksRows(form, field, value)
      : lacks(form, field, value, ...(place.row ? rowsOver(place.row) : [place.record()]))
  )
    ? missingMessage(field)
    : undefined
}

/** The form is found once for all of them: after each change, a long form asks this for every field that it has. */
export const anyComplaint = (place: FieldPlace, fields: FieldMeta[]): boolean =>
  formOf(place.config()).isRefused && fields.some((field) => !!complaintAt(place, field))

export interface RowComplaint {
  index: number
  text: string
}

/** The first field that a row lacks, in itself or in its own rows. */
const lackIn = (
  form: FormSession,
  group: FieldMeta,
  row: Dict,
  around: Dict[],
  columns = columnsOf(form, group),
): FieldMeta | undefined => {
  if (row.rowstate === 'removed') return undefined
  const rows = [...around, row]
  for (const column of columns) {
    const value = row[fieldName(column)]
    if (lacks(form, column, value, ...rows)) return column
    const parts = isRows(column) ? rowsOf(value) : []
    const [lacking] = parts.flatMap((part) => lackIn(form, column, part, rows) ?? [])
    if (lacking) return lacking
  }
  return undefined
}

/**
 * It could not be saved like that. What is hidden, a script can fill in before the save: that counts for a row which has all that
 * another one before it has. One without goods, below rows with goods, is left over.
 */
export const isLackingRow = (form: FormSession, group: FieldMeta, row: Dict): boolean => {
  const rows = rowsOf(groupNow(form, group))
  const columns = columnsOf(form, group)
  const has = (each: Dict, column: FieldMeta) => !isMissing(column, asTyped(each[fieldName(column)]))
  const hasNoMore = (other: Dict) => columns.every((column) => has(row, column) || !has(other, column))
  const isWanted = rows.slice(0, rows.indexOf(row)).some(hasNoMore)
  return !!lackIn(form, group, row, [], isWanted ? columns.filter(({ isshow }) => isOn(isshow)) : columns)
}

/** The files that a row, or a row within it, still waits for. */
const filesFor = (form: FormSession, group: FieldMeta, row: Dict): Transfer[] => {
  const rows = [row, ...partsOf(form.config, group, row)].map(identityOf)
  return transfersOf(form)
    .now()
    .filter((file) => file.row && rows.some((each) => isSameRow(each, file.row)))
}

/** The rows' files that are on their way: lists have no room for them in the rows. */
export const comingFiles = (form: FormSession, group: FieldMeta): { index: number; file: Transfer }[] =>
  transfersOf(form).now().length
    ? rowsOf(groupNow(form, group)).flatMap((row, index) =>
        filesFor(form, group, row).flatMap((file) => (file.failed ? [] : [{ index, file }])),
      )
    : []

/** The rows that cannot be saved as they are, each with the first reason. Lists have no room for it in the rows. */
export const rowComplaints = (form: FormSession, group: FieldMeta): RowComplaint[] => {
  const hasFailed = transfersOf(form).failed.length > 0
  if (!form.isRefused && !hasFailed) return []
  const open = refAround(form, group)
  const outer = open && numberedPlace(form.config, form.data, open)
  const around = outer ? rowsOver(outer) : []
  return rowsOf(groupNow(form, group)).flatMap((row, index) => {
    const file = hasFailed ? filesFor(form, group, row).find(({ failed }) => failed) : undefined
    if (file) return [{ index, text: `${file.name}: ${file.reason ?? translate('fileNotSent')}` }]
    const field = form.isRefused ? lackIn(form, group, row, around) : undefined
    return field ? [{ index, text: missingMessage(field) }] : []
  })
}

/** How fields are brought into view, by path. */
const revealersOf = forEachForm(() => new Map<string, () => void>())

/** The view that draws a field says how to bring it into view. */
export const onReveal = (form: FormSession, path: string, reveal: () => void) => {
  const revealers = revealersOf(form)
  revealers.set(path, reveal)
  return () => {
    if (revealers.get(path) === reveal) revealers.delete(path)
  }
}

/** Where a group says what its rows lack: behind the last of them. */
export const reasonsAt = (path: string) => `${path} reasons`

const groupOf = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('.')))

/** `inner`: a part of it that can be shown by itself. `whenHidden`: nothing on the form shows it. */
const goTo = (form: FormSession, path: string, inner = '', whenHidden = () => {}) => {
  const revealers = revealersOf(form)
  // The loader gives the focus back before it goes.
  setTimeout(() => {
    const wanted = inner || path
    const nearest = [wanted, path, groupOf(path)].find((each) => revealers.has(each))
    revealers.get(nearest ?? '')?.()
    if (nearest === wanted) return
    // By then its tab is open.
    setTimeout(() => form.isOpen && (revealers.get(wanted) ?? revealers.get(path) ?? whenHidden)(), 100)
  })
}

/** Whether the form itself lacks something, or a group all of its rows: it cannot be saved before somebody has filled that in. */
export const lacksValue = (form: FormSession): boolean =>
  asList<FieldMeta>(form.config.attrLink).some((field) => {
    const path = fieldPath(field)
    // Each row has its own.
    if (groupOver(form.config, path)) return false
    const value = readPath(form.data, path)
    return isRows(field) ? lacksRows(form, field, value) : !groupOf(path) && lacks(form, field, value)
  })

/** Marks what the form lacks and goes to the first of it; false when there is no way to any of that. */
export const showMissing = (form: FormSession): boolean => {
  const { config, data } = form
  const revealers = revealersOf(form)
  form.isRefused = true
  publishData(form)
  const groups = new Map(rowGroupsOf(config).map((group) => [groupPath(group), group]))
  const found = asList<FieldMeta>(config.attrLink).find((field) => {
    const path = fieldPath(field)
    const around = groupOf(path)
    // A field of one record can stand behind a tab or on another page: its group leads there.
    if (!revealers.has(path) && (!revealers.has(around) || groups.has(around))) return false
    const group = groups.get(path)
    const value = readPath(data, path)
    return group ? lacksRows(form, group, value) || rowComplaints(form, group).length : lacks(form, field, value)
  })
  if (!found) return false
  const path = fieldPath(found)
  const lacksInRows = groups.has(path) && rowComplaints(form, found).length > 0
  const answer = lackingAnswer(form, found, readPath(data, path)?.kpiConfig)
  goTo(form, path, answer ?? (lacksInRows ? reasonsAt(path) : undefined))
  return true
}

/**
 * Goes to the first file that has not arrived, or to the group that has its row. Where a script has hidden that, nobody could
 * take the file away, and save: the user is asked.
 */
const showFailedFile = (form: FormSession) => {
  const [file] = transfersOf(form).failed
  if (!file) return
  const path = file.row ? file.at().split('.')[0] : file.at()
  goTo(form, path, file.row && reasonsAt(path), () => askDelete(file.name, 'fileNotSent', file.stop))
}

/** All files have arrived, but for those of rows that scripts have taken out. Else the user is told, and nothing is saved. */
export const hasAllFiles = (form: FormSession): boolean => {
  const ofRows = transfersOf(form).failed.filter(({ row }) => row)
  // Rows that are open are not in the record yet.
  if (ofRows.length && !layersOf(form).length) {
    const rows = partsOf(form.config, undefined, form.data).map(identityOf)
    for (const { row, stop } of ofRows) if (!rows.some((each) => isSameRow(each, row))) stop()
  }
  return !transfersOf(form).failed.length || refuse('filesNotSent', () => form.isOpen && showFailedFile(form))
}
