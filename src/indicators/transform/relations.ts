import type { Dict } from '@/core/types'
import { _groupBy, asList, isEmpty, isOn, lower, readJson, readOptions, recordsIn } from '@/core/values'
import type { DataViewButton } from '@/dataview'
import type { WidgetTemplate } from '@/themes'
import type { IndicatorDefinition, IndicatorRelation } from '../types'

/** What relations are, by their semantic type. */
const taskFlow = '231'
const detailButton = '10000009'
/** A mapping that puts detail rows into the record that is saved. */
const rowsIntoRecord = '2024'

const isKind = ({ semantictypeid }: Dict, kind: string) => String(semantictypeid) === kind

/** The relation with its options and its map of values as records. */
const read = (given: IndicatorRelation): IndicatorRelation => {
  const relation = { ...given }
  if (!isEmpty(given.jsonconfig)) relation.jsonConfig = readOptions(given.jsonconfig)
  const { indicatormetainfo: info } = given
  if (typeof info?.mapdata === 'string') {
    relation.indicatormetainfo = { ...info, mapdata: isEmpty(info.mapdata) ? undefined : readJson(info.mapdata) }
  }
  return relation
}

const createsRecords = ({ typecode, semantictypename, ishidelist }: IndicatorRelation) =>
  lower(typecode) === 'create' && lower(semantictypename) === 'method' && !isOn(ishidelist)

const tellsRecordSource = ({ stname, indicatormetainfo }: IndicatorRelation) =>
  lower(stname) === 'default get' && !isEmpty(indicatormetainfo?.getindicatorid)

const opensRowsPage = (relation: IndicatorRelation, { id }: IndicatorDefinition) =>
  lower(relation.stname) === 'rows' &&
  String(relation.srcindicatorid) === String(id) &&
  !recordsIn(relation.mapdetailconfig).some((mapping) => isKind(mapping, rowsIntoRecord))

/** The button over a list that a method for new records becomes. What the method says itself counts more. */
const createButton = (method: IndicatorRelation, indicatorid: unknown, widget: WidgetTemplate): DataViewButton => ({
  actiontype: 'insert',
  metatypeid: 'dataStandartInsert',
  processmetadataid: method.id,
  mainmetadataid: 'dataStandart',
  processname: 'Нэмэх',
  iconname: 'plus',
  config: { indicatorid },
  widget,
  methodname: 'create',
  ...Object.fromEntries(Object.entries(method).filter(([, value]) => !isEmpty(value))),
})

/** Sorts the relations of an indicator by what they are for. */
export const relationLists = (definition: IndicatorDefinition, indicatorId: unknown, formTemplate: WidgetTemplate) => {
  const relationdtl = recordsIn(definition.relationdtl).map(read)
  const lists = {
    relationdtl,
    rowsRelationPage: relationdtl.filter((relation) => opensRowsPage(relation, definition)),
    ProcessHeaderBtn: [] as DataViewButton[],
    ProcessDtlBtnsDtl: [] as IndicatorRelation[],
    relationMeta: [] as IndicatorRelation[],
  }
  let getIndicatorIdRelation: IndicatorRelation | undefined
  for (const relation of relationdtl) {
    if (createsRecords(relation)) {
      lists.ProcessHeaderBtn.push(createButton(relation, indicatorId, formTemplate))
      // It stands over the list; rows do not offer it once more.
      relation.ishidelist = '1'
    } else if (isKind(relation, detailButton)) {
      relation.widget = formTemplate
      lists.ProcessDtlBtnsDtl.push(relation)
    } else if (tellsRecordSource(relation)) {
      getIndicatorIdRelation = relation
    } else {
      if (!isEmpty(relation.metadataname)) relation.name = relation.metadataname
      lists.relationMeta.push(relation)
    }
  }
  const buttons = lists.ProcessHeaderBtn
  const inBatches = asList(buttons).some(({ batchnumber }) => !isEmpty(batchnumber))
  return {
    ...lists,
    getIndicatorIdRelation,
    ProcessBtnsBatch: inBatches ? _groupBy(buttons, ({ batchnumber }) => batchnumber ?? '') : ([] as []),
    ...(lists.relationMeta.some(({ isnormalrelation }) => isOn(isnormalrelation)) && { isNormalRelation: 1 as const }),
    ...(buttons[0] && isKind(buttons[0], taskFlow) && { isTaskFlow: 1 as const }),
  }
}
