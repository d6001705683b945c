import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { askDelete, CustomAlert, showToast } from '@/core/dialogs'
import { navigator } from '@/core/hosts'
import { translate } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isEmpty, isGiven, isOn, isSaid, lower, recordsIn } from '@/core/values'
import { checkCriteriaDrillDown, type DataViewButton, deleteRows, namesOf, wholeRow } from '@/dataview'
import { deleteDataStandartRow } from '@/session'
import { methodFits, setMapDetailConfig } from './mappings'
import { methodItem, productItem, sourceOf } from './openRelation'
import type { IndicatorConfig, IndicatorItem, IndicatorRelation } from './types'

const refuse = () => CustomAlert.show({ messageTitle: 'error', message: 'rowDoesNotFit' })

const recordIdOf = (row: Dict, { metaValueId }: IndicatorConfig) => row[metaValueId || 'id']

/** Follows a link of one of the list's columns, with the members of the row that it wants. */
const followLink = (links: Dict[], row: Dict, column?: FieldMeta) => {
  const link = checkCriteriaDrillDown(links, row, column)
  if (!link) return CustomAlert.show({ message: 'conditionNotMet', messageTitle: 'warning' })
  const entries = recordsIn(link.drilldownparammap)
    .map(({ srcparam, trgparam }) => [lower(trgparam), row[lower(srcparam)]])
    .filter(([, value]) => isSaid(value))
  const values = Object.fromEntries(entries)
  const defaultData = recordsIn(link.drilldownparammap).length ? values : undefined
  if (isEmpty(link.linkindicatorid)) {
    const item = { actionmetatypeid: ACTION_TYPE_ID.PROCESS, actionmetadataid: link.linkmetadataid, defaultData }
    return navigator.open(item, values)
  }
  const item: IndicatorItem = {
    actiontype: 'dataStandart',
    actionmetatypeid: ACTION_TYPE_ID.BUSINESS_GLOSSARY,
    srcindicatorid: link.mainindicatorid,
    actionmetadataid: link.linkindicatorid,
    defaultData,
  }
  return navigator.open(item, undefined, '', values)
}

/** What a press on a row opens: the method that changes records, and where it reads them. */
const updateMethod = ({ relationdtl }: IndicatorConfig) => {
  const updates = (kind: string) =>
    relationdtl.filter(
      ({ typecode, semantictypename, jsonConfig }) =>
        lower(typecode) === 'update' && lower(semantictypename) === kind && !isGiven(jsonConfig?.isWorkflowGet),
    )
  // Once methods are marked as the main ones, the others have to be chosen by name.
  const isMarked = relationdtl.some(({ jsonConfig }) => !isOn(jsonConfig?.isMain))
  const method = updates('method').findLast(({ jsonConfig }) => !isMarked || isOn(jsonConfig?.isMain))
  return { method, source: updates('relation').at(-1) }
}

/** A press on a row of an indicator's list. */
export const indicatorDrill = (row: Dict, config: IndicatorConfig, column?: FieldMeta): unknown => {
  const links = config.detailinfo.findLast(({ drilldowndtl }) => asList(drilldowndtl).length)?.drilldowndtl
  if (links) return followLink(asList(links), wholeRow(row, config), column)
  const { method, source } = updateMethod(config)
  const target = method ?? source
  // Only methods are hidden from rows.
  if (!target || isOn(method?.ishidelist)) return undefined
  if (!methodFits(target, row)) return refuse()
  return navigator.open(
    {
      ...methodItem(target, config.isNormalRelation),
      config: { indicatorid: method?.parentid ?? config.indicatorid },
      methodname: 'update',
      srcindicatorid: config.indicatorid,
      getdataid: recordIdOf(row, config),
      getIndicatorId: method && (source?.indicatormetainfo?.getindicatorid ?? method.parentid),
    },
    undefined,
    '',
    {},
  )
}

const removeRows = async (rows: Dict[], { parentid, id }: IndicatorRelation, config: IndicatorConfig) => {
  const deleted = await deleteRows(rows, config, (row, options) =>
    deleteDataStandartRow(parentid, id, row, config.indicatorid, options),
  )
  if (deleted.length === rows.length) showToast(translate('recordDeleted'))
}

/** Deletes records when the user says so. Without a method of its own the list's is meant. */
export const deleteRowData = (rows: Dict[], config: IndicatorConfig, method?: IndicatorRelation) => {
  const { indicatorid: parentid, crudId: id } = config
  askDelete(namesOf(rows, config), 'deleteRecord', () => removeRows(rows, method ?? { parentid, id }, config))
}

/** Runs a method for rows, or for the list itself: a new record, a change, a look, a deletion. */
export const runRowMethod = (button: DataViewButton, rows: Dict[], config: IndicatorConfig): unknown => {
  const method = button as IndicatorRelation
  if (!rows.every((row) => methodFits(method, row))) return refuse()
  const kind = lower(method.typecode)
  if (kind === 'delete') return deleteRowData(rows, config, method)
  const isNew = kind === 'create'
  if (rows.length > 1 && !isNew) return CustomAlert.show({ messageTitle: 'warning', message: 'oneRowOnly' })
  const source = sourceOf(method, config)
  return navigator.open({
    ...methodItem(method, config.isNormalRelation),
    paramMap: source?.indicatormetainfo?.mapdata?.RELATION_DTL,
    getdataid: rows.length === 1 ? recordIdOf(rows[0], config) : undefined,
    getIndicatorId: source?.indicatormetainfo?.getindicatorid,
    ...(isNew && { defaultData: config.defaultData }),
  })
}

/** A press on an entry of a product menu. */
export const selectIndicatorProduct = (entry: IndicatorRelation) =>
  navigator.open({ ...productItem(entry), defaultData: setMapDetailConfig(entry.mapdetailconfig ?? []) })
