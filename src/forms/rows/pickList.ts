import { writeValues } from '@/controls/field'
import { getComboValue } from '@/controls/input'
import { whileWaiting } from '@/core/dialogs'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, deepCopy, getUID, isBlank, isEmpty, isOn, lastName, lower, markRemoved } from '@/core/values'
import { sessionOf } from '@/dataview/listSession'
import { runDataView } from '@/dataview/openDataView'
import { getRowItems } from '@/themes'
import { ChangeEventInput } from '../change'
import { groupTemplate } from '../groupTemplate'
import { lookupCriteria } from '../lookups/criteria'
import { publishData } from '../publish'
import { appended, groupPath, ownValuesOf, replaced, rowsOf } from '../rowGroup'
import type { FormSession } from '../session'
import type { DetailRow } from '../types'
import { isFromBasket } from './followBasket'
import { offeredRows, offerRows } from './layers'
import { groupNow, placeAround, putGroup, removeRows, scriptPlace } from './openGroups'

const valueFieldOf = (form: FormSession) => {
  const { field } = offeredRows(form) ?? {}
  return lower(
    field?.valuefield ||
      asList<Dict>(form.config.LookupMap).find(
        ({ paramfieldpath }) => lastName(paramfieldpath) === lastName(field?.paramrealpath),
      )?.lookupfieldpath,
  )
}

/** What a row of a lookup list is known by: its value, else its id, else one that it is given. */
const checkIdOf = (form: FormSession, row: DetailRow): string => {
  if (isEmpty(row.checkid)) row.checkid = String(row[valueFieldOf(form)] || row.id || getUID())
  return String(row.checkid)
}

/** What a row of the group is known by, if it was picked. The user may have chosen something else in it since. */
const pickedIdOf = (form: FormSession, own: DetailRow, group: FieldMeta) => {
  const { field } = offeredRows(form) ?? {}
  // Rows of the basket are of a list, too.
  if (isFromBasket(form, group) && !isEmpty(own.id)) return checkIdOf(form, own)
  return isEmpty(own.checkid) ? '' : String((field && own[lastName(field.paramrealpath)]) || own.checkid)
}

const indexOf = (form: FormSession, row: DetailRow, group: FieldMeta) => {
  const id = checkIdOf(form, row)
  return rowsOf(groupNow(form, group)).findIndex(
    (own) => own.rowstate !== 'removed' && pickedIdOf(form, own, group) === id,
  )
}

/** The group's own row for a row of the list, if it was picked. */
export const pickedRow = (form: FormSession, row: DetailRow, group: FieldMeta): DetailRow | undefined =>
  rowsOf(groupNow(form, group))[indexOf(form, row, group)]

/** How many rows of the group were picked; others were typed, or are stored. */
export const countPicked = (form: FormSession, group: FieldMeta): number =>
  rowsOf(groupNow(form, group)).filter((own) => own.rowstate !== 'removed' && pickedIdOf(form, own, group)).length

/** A picked row with what the form's fields take from it. */
const fromLookup = (form: FormSession, given: DetailRow, group: FieldMeta): DetailRow => {
  const { field } = offeredRows(form) ?? {}
  const { checkedType, ...row } = deepCopy(given)
  for (const [name, value] of Object.entries(ownValuesOf(groupNow(form, group))))
    if (isEmpty(row[name])) row[name] = value
  const source = valueFieldOf(form)
  if (field && !isEmpty(given[source])) {
    const name = lastName(field.paramrealpath)
    row[`${name}combo`] = getComboValue(given, { ...field, valuefield: source })
    row[name] = String(given[source])
  }
  for (const { paramfieldpath, lookupfieldpath } of asList<Dict>(form.config.LookupMap)) {
    const value = given[lower(lookupfieldpath)]
    if (value !== undefined) row[lastName(paramfieldpath)] = value
  }
  return { ...row, checkid: checkIdOf(form, given), checkType: true }
}

/**
 * Where one row is to be chosen, a pick takes the place of the one before it, and of none that was typed. Groups of
 * indicators all say that they hold one; what is stored there may have been typed.
 */
const wasPicked = ({ config }: FormSession, { checkid, rowstatemobile }: DetailRow) =>
  !isEmpty(checkid) || (!isOn(config.isIndicator) && rowstatemobile === 'true')

const picked = (form: FormSession, group: FieldMeta) => {
  const offer = offeredRows(form)
  if (offer) offer.hasPicked = true
  return ChangeEventInput(form, group, scriptPlace(form, group))
}

/** The user has ticked a row of the list or taken the tick away: the group follows at once. */
export const comboCheckItemProcess = (form: FormSession, row: DetailRow, group: FieldMeta): Promise<void> => {
  const at = indexOf(form, row, group)
  const own = rowsOf(groupNow(form, group))
  if (isOn(row.checkType)) {
    const picked = fromLookup(form, row, group)
    const isOnlyOne = String(group.isshowmultiple) === '0'
    if (isOnlyOne)
      removeRows(
        form,
        group,
        own.filter((each) => wasPicked(form, each)),
      )
    const rows = groupNow(form, group)
    putGroup(form, group, isOnlyOne || at < 0 ? appended(rows, picked) : replaced(rows, own[at], picked))
  } else if (at >= 0) {
    removeRows(form, group, [own[at]])
    markRemoved(own[at])
  } else return Promise.resolve()
  return picked(form, group)
}

/** A press on a row of the list: it is picked, or given back. */
export const tickListed = (form: FormSession, row: DetailRow, group: FieldMeta) =>
  comboCheckItemProcess(form, { ...row, checkType: !pickedRow(form, row, group) }, group)

/** The group's own column for one of the list. */
const columnFor = ({ config }: FormSession, group: FieldMeta, column: FieldMeta): FieldMeta => {
  const path = `${groupPath(group)}.${lastName(column.paramrealpath)}`
  const own = asList<FieldMeta>(config.attrLink).find(({ paramrealpath }) => lower(paramrealpath) === path)
  return own ?? { ...column, parampath: path, paramrealpath: path }
}

/** A value that is typed or counted within the list. Once the row is picked, it is one of the group's own row. */
export const changeListed = async (
  form: FormSession,
  row: DetailRow,
  group: FieldMeta,
  column: FieldMeta,
  values: Dict,
): Promise<void> => {
  if (isOn(column.usebasket)) form.counted.add(String(row.id))
  const before = pickedRow(form, row, group)
  const { checkType = !!before } = values
  if (checkType !== !!before) await comboCheckItemProcess(form, { ...(before ?? row), ...values }, group)
  else {
    writeValues(before ?? row, values)
    if (!before) return publishData(form)
    await picked(form, group)
  }
  const own = pickedRow(form, row, group)
  if (own) await ChangeEventInput(form, columnFor(form, group, column), scriptPlace(form, group, own))
}

const lookupsOf = ({ config }: FormSession, group: FieldMeta) =>
  getRowItems(group, asList<FieldMeta>(config.attrLink), groupTemplate(group)).filter(
    ({ lookupmetadataid }) => !isBlank(lookupmetadataid),
  )

/** Whether rows of the group can be picked from a list. */
export const hasPickList = (form: FormSession, group: FieldMeta) => lookupsOf(form, group).length > 0

/** Offers the rows of the group's first lookup field that scripts have not locked. */
export const showRowsModelPopup = async (form: FormSession, group: FieldMeta): Promise<void> => {
  const state = form.expression?.[groupPath(group)]
  const field = lookupsOf(form, group).find(
    ({ paramrealpath }) => state?.[`${lastName(paramrealpath)}disable`] !== 'disable',
  )
  if (!field) return
  const listed = { ...group, actionmetadataid: field.lookupmetadataid }
  const around = placeAround(form, group)
  // A row that is picked fits what it would have to fit when it is typed.
  const criteria = { ...lookupCriteria(form, field, around), ...lookupCriteria(form, group, around) }
  const read = await whileWaiting(() => runDataView(listed, undefined, '', criteria).catch(() => undefined))
  if (!read || !form.isOpen) return
  const list = read.result
  // The user has been told why there are none.
  if (!list || sessionOf(list.config)?.state.failed) return
  offerRows(form, { group: listed, field, list, hasPicked: false })
}
