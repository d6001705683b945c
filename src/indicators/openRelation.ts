import { ACTION_TYPE_ID } from '@/core/actionTypes'
import type { Dict } from '@/core/types'
import { isEmpty, isOn, lower, ownMember, recordsIn } from '@/core/values'
import type { IndicatorConfig, IndicatorItem, IndicatorRelation } from './types'

const types: Dict<string> = {
  create: ACTION_TYPE_ID.DATASTANDART_INSERT,
  update: ACTION_TYPE_ID.DATASTANDART_UPDATE,
  read: ACTION_TYPE_ID.DATASTANDART_READ,
}
/** The action type that opens a method of this kind. */
export const getIndicatorTypeCode = (code: unknown): string =>
  ownMember(types, code) ?? ACTION_TYPE_ID.BUSINESS_GLOSSARY

export const isRelation = ({ semantictypename }: IndicatorRelation) => lower(semantictypename) === 'relation'

/** The relation that says where the record behind a method comes from. */
export const sourceOf = ({ id }: IndicatorRelation, config: Pick<IndicatorConfig, 'relationdtl'>) =>
  recordsIn(config.relationdtl).find((relation) => isRelation(relation) && String(relation.id) === String(id)) as
    | IndicatorRelation
    | undefined

/** What opens a method of an indicator. Each place that does so adds which record is meant. */
export const methodItem = (method: IndicatorRelation, isChecklist: unknown): IndicatorItem => ({
  actiontype: 'dataStandart',
  actionmetatypeid: isOn(isChecklist)
    ? ACTION_TYPE_ID.DATASTANDART_CHECKLIST
    : getIndicatorTypeCode(lower(method.typecode)),
  actionmetadataid: method.id,
  srcindicatorid: method.srcindicatorid,
  config: { indicatorid: method.parentid },
  paramMap: method.indicatormetainfo?.mapdata?.RELATION_DTL,
  methodname: method.typecode,
  crudId: method.id,
})

/** What an entry of a product menu opens. */
export const productItem = (entry: IndicatorRelation): IndicatorItem => {
  const { id, typecode, kpitypeid, lookupmetadataid, metatypeid, isnormalrelation, indicatormetainfo } = entry
  if (isEmpty(id)) return { actionmetadataid: lookupmetadataid, actionmetatypeid: metatypeid }
  if (!isEmpty(typecode)) {
    return { ...methodItem(entry, isnormalrelation), getIndicatorId: indicatormetainfo?.getindicatorid }
  }
  return { actionmetadataid: id, actionmetatypeid: kpitypeid, isIndicator: '1', config: { indicatorid: '' } }
}
