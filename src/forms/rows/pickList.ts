import { writeValues } from '@/controls/field'
import { getComboValue } from '@/controls/input'
import { showToast, whileWaiting } from '@/core/dialogs'
import { translate } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import {
  asList,
  deepCopy,
  getUID,
  isBlank,
  isEmpty,
  isNo,
  isOn,
  isSaid,
  lastName,
  lower,
  markRemoved,
} from '@/core/values'
import { sessionOf } from '@/dataview/listSession'
import { runDataView } from '@/dataview/openDataView'
import { getRowItems } from '@/themes'
import { ChangeEventInput } from '../change'
import { groupTemplate } from '../groupTemplate'
import { lookupCriteria } from '../lookups/criteria'
import { publishData } from '../publish'
import { appended, groupPath, ownValuesOf, replaced, rowsOf } from '../rowGroup'
import { type FormSession, forEachForm } from '../session'
import type { DetailRow } from '../types'
import { askDeleteRow } from './deleteRow'
import { isFromBasket } from './followBasket'
import { notePartChanged, offeredRows, offerRows } from './layers'
import { groupNow, putGroup, refAround, refOf, removeRows } from './openGroups'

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
  if (isEmpty(row.checkid))
    row.checkid = String([row[valueFieldOf(form)], row.id].find((value) => !isBlank(value)) ?? getUID())
  return String(row.checkid)
}

/** Tells what a row of the group is known by in the list. The user may have chosen something else in a picked row since. */
const listedIds = (form: FormSession, group: FieldMeta) => {
  const { field } = offeredRows(form) ?? {}
  const name = field && lastName(field.paramrealpath)
  // Rows of the basket are of a list, too.
  const isOfBasket = isFromBasket(form, group)
  return (own: DetailRow): string => {
    if (isOfBasket && !isEmpty(own.id)) return checkIdOf(form, own)
    const value = name && own[name]
    return String(isBlank(value) ? (own.checkid ?? '') : value)
  }
}

/** Others were typed or scanned, or are stored. */
const isPicked = ({ checkid }: DetailRow) => !isEmpty(checkid)

/** The group's own rows for a row of the list. One that was picked is meant before all others. */
const ownRowsFor = (form: FormSession, row: DetailRow, group: FieldMeta): DetailRow[] => {
  const id = checkIdOf(form, row)
  const idOf = listedIds(form, group)
  const found = rowsOf(groupNow(form, group)).filter((own) => own.rowstate !== 'removed' && idOf(own) === id)
  const picked = found.find(isPicked)
  return picked ? [picked] : found
}

export const ownRowFor = (form: FormSession, row: DetailRow, group: FieldMeta): DetailRow | undefined =>
  ownRowsFor(form, row, group)[0]

/** What the list shows of its row: what the group's own row says, and of one that was not picked here, the list's columns. */
export const shownRowFor = (form: FormSession, row: DetailRow, group: FieldMeta): DetailRow => {
  const own = ownRowFor(form, row, group)
  if (!own || isPicked(own)) return own ?? row
  const said = Object.entries(own).filter(([name, value]) => name !== 'id' && isSaid(value))
  return { ...row, ...Object.fromEntries(said) }
}

/** How many rows of the group are of the list; others have nothing chosen yet. */
export const countChosen = (form: FormSession, group: FieldMeta): number => {
  const idOf = listedIds(form, group)
  return rowsOf(groupNow(form, group)).filter((own) => own.rowstate !== 'removed' && idOf(own)).length
}

/** A picked row with what the form's fields take from it. */
const fromLookup = (form: FormSession, given: DetailRow, group: FieldMeta): DetailRow => {
  const { field } = offeredRows(form) ?? {}
  const { checkedType, ...row } = deepCopy(given)
  for (const [name, value] of Object.entries(ownValuesOf(groupNow(form, group))))
    if (!isSaid(row[name])) row[name] = value
  const source = valueFieldOf(form)
  if (field && !isBlank(given[source])) {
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
  notePartChanged(form, refAround(form, group))
  return ChangeEventInput(form, group, refOf(form, group))
}

/** The user has ticked a row of the list or taken the tick away: the group follows at once. */
export const comboCheckItemProcess = (form: FormSession, row: DetailRow, group: FieldMeta): Promise<void> => {
  const own = ownRowFor(form, row, group)
  if (isOn(row.checkType)) {
    const picked = fromLookup(form, row, group)
    const isOnlyOne = isNo(group.isshowmultiple)
    if (isOnlyOne)
      removeRows(
        form,
        group,
        rowsOf(groupNow(form, group)).filter((each) => wasPicked(form, each)),
      )
    const rows = groupNow(form, group)
    putGroup(form, group, isOnlyOne || !own ? appended(rows, picked) : replaced(rows, own, picked))
  } else if (own) {
    removeRows(form, group, [own])
    markRemoved(own)
  } else return Promise.resolve()
  return picked(form, group)
}

/**
 * A press on a row of the list: it is picked, or given back. What the form had without the list is deleted as it is in the form,
 * with the question; where several rows are of the same, only there can the user see which one goes.
 */
export const tickListed = async (form: FormSession, row: DetailRow, group: FieldMeta): Promise<void> => {
  const [own, another] = ownRowsFor(form, row, group)
  if (!own || isPicked(own)) return comboCheckItemProcess(form, { ...row, checkType: !own }, group)
  if (another || !isOn(group.isshowdelete)) showToast(translate('inFormAlready'))
  else askDeleteRow(form, rowsOf(groupNow(form, group)).indexOf(own), group)
}

/** The group's own column for one of the list. */
const columnFor = ({ config }: FormSession, group: FieldMeta, column: FieldMeta): FieldMeta => {
  const path = `${groupPath(group)}.${lastName(column.paramrealpath)}`
  const own = asList<FieldMeta>(config.attrLink).find(({ paramrealpath }) => lower(paramrealpath) === path)
  return own ?? { ...column, parampath: path, paramrealpath: path }
}

/** Goods that were counted in lists to pick from, by id: the basket has them until the form is saved. */
export const countedIn = forEachForm(() => new Set<string>())

/** A value that is typed or counted within the list. Once the row is picked, it is one of the group's own row. */
export const changeListed = async (
  form: FormSession,
  row: DetailRow,
  group: FieldMeta,
  column: FieldMeta,
  values: Dict,
): Promise<void> => {
  if (isOn(column.usebasket)) countedIn(form).add(String(row.id))
  const before = ownRowFor(form, row, group)
  const { checkType = !!before } = values
  // Counted down to nothing, a row that was not picked here is in the form all the same.
  const isToggled = before ? isPicked(before) && !checkType : checkType
  if (isToggled) await comboCheckItemProcess(form, { ...(before ?? row), ...values }, group)
  else {
    writeValues(before ?? row, values)
    if (!before) return publishData(form)
    await picked(form, group)
  }
  const own = ownRowFor(form, row, group)
  if (own) await ChangeEventInput(form, columnFor(form, group, column), refOf(form, group, own))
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
  const around = refAround(form, group)
  // A row that is picked fits what it would have to fit when it is typed.
  const criteria = { ...lookupCriteria(form, field, around), ...lookupCriteria(form, group, around) }
  const read = await whileWaiting(() => runDataView(listed, undefined, '', criteria).catch(() => undefined))
  if (!read || !form.isOpen) return
  const list = read.result
  // The user has been told why there are none.
  if (!list || sessionOf(list.config)?.state.failed) return
  offerRows(form, { group: listed, field, list, hasPicked: false })
}
