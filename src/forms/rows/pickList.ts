import { writeValues } from '@/controls/field'
import { getComboValue } from '@/controls/input'
import { LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, deepCopy, getUID, isBlank, isEmpty, isOn, lastName, lower } from '@/core/values'
import { sessionOf } from '@/dataview/listSession'
import { runDataView } from '@/dataview/openDataView'
import { getRowItems } from '@/themes'
import { ChangeEventInput } from '../change'
import { isOpenForm } from '../formState'
import { lookupCriteria } from '../lookups/criteria'
import { publishData } from '../publish'
import type { DetailRow } from '../types'
import { groupNow, putGroup, scriptPlace, takeOut } from './openGroups'
import { openAddRows } from './rowEditor'
import { appended, groupPath, ownValuesOf, replacedAt, rowsOf } from './rowGroup'

/** The lookup field of the group whose rows are offered; what is picked becomes its value. */
let offered: FieldMeta | undefined

const valueFieldOf = (field?: FieldMeta) =>
  lower(
    field?.valuefield ||
      asList<Dict>(globValue.mainConfig?.LookupMap).find(
        ({ paramfieldpath }) => lastName(paramfieldpath) === lastName(field?.paramrealpath),
      )?.lookupfieldpath,
  )

/** What a row of a lookup list is known by: its value, else its id, else one that it is given. */
const identityOf = (row: DetailRow): string => {
  if (isEmpty(row.checkid)) row.checkid = String(row[valueFieldOf(offered)] || row.id || getUID())
  return String(row.checkid)
}

const indexOf = (row: DetailRow, group: FieldMeta) => {
  const id = identityOf(row)
  return rowsOf(groupNow(group)).findIndex(
    ({ checkid, rowstate }) => !isEmpty(checkid) && String(checkid) === id && rowstate !== 'removed',
  )
}

/** The group's own row for a row of the list, if it was picked. */
export const pickedRow = (row: DetailRow, group: FieldMeta): DetailRow | undefined =>
  rowsOf(groupNow(group))[indexOf(row, group)]

/** A picked row with what the form's fields take from it. */
const fromLookup = (given: DetailRow, group: FieldMeta): DetailRow => {
  const { checkedType, ...row } = deepCopy(given)
  for (const [name, value] of Object.entries(ownValuesOf(groupNow(group)))) if (isEmpty(row[name])) row[name] = value
  const source = valueFieldOf(offered)
  if (offered && !isEmpty(given[source])) {
    const name = lastName(offered.paramrealpath)
    row[`${name}combo`] = getComboValue(given, { ...offered, valuefield: source })
    row[name] = String(given[source])
  }
  for (const { paramfieldpath, lookupfieldpath } of asList<Dict>(globValue.mainConfig?.LookupMap)) {
    const value = given[lower(lookupfieldpath)]
    if (value !== undefined) row[lastName(paramfieldpath)] = value
  }
  return { ...row, checkid: identityOf(given), checkType: true }
}

/** The user has ticked a row of the list or taken the tick away: the group follows at once. */
export const comboCheckItemProcess = (row: DetailRow, group: FieldMeta): Promise<void> => {
  const at = indexOf(row, group)
  const own = rowsOf(groupNow(group))
  if (isOn(row.checkType)) {
    const picked = fromLookup(row, group)
    const isOnlyOne = String(group.isshowmultiple) === '0'
    if (isOnlyOne) takeOut(group, own)
    const rows = groupNow(group)
    putGroup(group, isOnlyOne || at < 0 ? appended(rows, picked) : replacedAt(rows, at, picked))
  } else if (at >= 0) takeOut(group, [own[at]])
  else return Promise.resolve()
  isTouched = true
  return ChangeEventInput(group, scriptPlace(group))
}

/** A value that is typed or counted within the list. Once the row is picked, it belongs to the group's own one. */
export const changeListed = (row: DetailRow, group: FieldMeta, values: Dict): Promise<void> => {
  const own = pickedRow(row, group)
  const { checkType = !!own } = values
  if (checkType !== !!own) return comboCheckItemProcess({ ...(own ?? row), ...values }, group)
  writeValues(own ?? row, values)
  if (!own) {
    publishData()
    return Promise.resolve()
  }
  isTouched = true
  return ChangeEventInput(group, scriptPlace(group))
}

/** The user has picked or given up rows since the list was opened. */
let isTouched = false
export const hasPicked = () => isTouched

const lookupsOf = (group: FieldMeta) =>
  getRowItems(group, asList<FieldMeta>(globValue.mainConfig?.attrLink)).filter(
    ({ lookupmetadataid }) => !isBlank(lookupmetadataid),
  )

/** Whether rows of the group can be picked from a list. */
export const hasPickList = (group: FieldMeta) => lookupsOf(group).length > 0

/** Offers the rows of the group's first lookup field that scripts have not locked. */
export const showRowsModelPopup = async (group: FieldMeta): Promise<void> => {
  const config = globValue.mainConfig!
  const state = globValue.expression?.[groupPath(group)]
  const field = lookupsOf(group).find(({ paramrealpath }) => state?.[`${lastName(paramrealpath)}disable`] !== 'disable')
  if (!field) return
  const listed = { ...group, actionmetadataid: field.lookupmetadataid }
  LoaderModal.show()
  const list = await runDataView(listed, undefined, '', lookupCriteria(group)).catch(() => undefined)
  if (!isOpenForm(config)) return
  LoaderModal.hide()
  // The user has been told why there are none.
  if (!list || sessionOf(list.config)?.state.failed) return
  offered = field
  isTouched = false
  Object.assign(globValue, { rowsconfigData: list, addRowsFieldConfig: listed })
  openAddRows(listed, list)
}
