import { ACTION_TYPE_ID } from '@/core/actionTypes'
import type { Dict } from '@/core/types'
import { isBlank, isEmpty, lower } from '@/core/values'
import { getIndicatorParamMap, setMapDetailConfig } from './mappings'
import type { IndicatorConfig, IndicatorItem, IndicatorRelation } from './types'

const methods = ['read', 'create', 'update', 'delete']

/** What opens the records that a relation ties to the given one: as a list of them, or as a form for one. */
export const relatedItem = (
  relation: IndicatorRelation,
  { relationdtl }: IndicatorConfig,
  data: Dict,
): IndicatorItem => {
  const { trgindicatorid, typecode, mapdetailconfig } = relation
  const source = relationdtl.findLast(
    ({ stname, trgindicatorid: target, indicatormetainfo }) =>
      lower(stname) === 'default get' &&
      String(target) === String(trgindicatorid) &&
      !isEmpty(indicatormetainfo?.getindicatorid),
  )
  const criteria = getIndicatorParamMap(source, data)
  return {
    actiontype: 'dataStandart',
    actionmetatypeid: ACTION_TYPE_ID.BUSINESS_GLOSSARY,
    actionmetadataid: trgindicatorid,
    ...(!isEmpty(typecode) && { methodname: lower(typecode) }),
    ...(methods.includes(lower(typecode)) && { config: { indicatorid: 'crud' } }),
    getIndicatorId: source?.indicatormetainfo?.getindicatorid,
    ...(!isBlank(mapdetailconfig) && { defaultData: setMapDetailConfig(mapdetailconfig, data) }),
    getdataid: criteria.recordId,
    criteria,
    pageRows: true,
  }
}
