import { url } from '@/core/config'
import { serverData } from '@/core/request'
import type { CriteriaMap, Dict } from '@/core/types'
import { checkDVCriteria } from '@/core/values'

/** An indicator's rows; none after an error. The criteria are cleaned in place. */
export const getStandartData = async (
  indicatorId: string,
  criteria?: CriteriaMap | null,
  paging?: Dict,
): Promise<any> => {
  const parameters = { indicatorId, criteria: checkDVCriteria(criteria), paging }
  const { response } = await serverData('kpiIndicatorDataList', parameters, url.kpiServerUrl)
  return response.status === 'success' ? (response.result?.rows ?? response.result ?? []) : []
}
