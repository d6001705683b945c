import { url } from '@/core/config'
import { type RequestOptions, serverData, showServerError } from '@/core/request'
import type { CriteriaMap, Dict, MenuItem } from '@/core/types'
import { checkDVCriteria, firstRecord, isBlank, isEmpty, recordsIn, removeAggregate } from '@/core/values'
import { type ChangeOptions, sendChange } from './change'

/** Indicators have an address of their own; where the company has none, its server answers for them. */
const ask = (command: string, parameters: Dict, options?: RequestOptions) =>
  serverData(command, parameters, url.kpiServerUrl, options)

/** An indicator's rows; nothing after an error. The criteria are cleaned in place. */
export const getIndicatorRows = async (
  indicatorId: string,
  criteria?: CriteriaMap | null,
  paging?: Dict,
): Promise<any> => {
  const { response } = await ask('kpiIndicatorDataList', { indicatorId, criteria: checkDVCriteria(criteria), paging })
  return response.status === 'success' ? (response.result?.rows ?? response.result ?? []) : undefined
}

/** The same, but an empty list after an error. */
export const getStandartData = async (...asked: Parameters<typeof getIndicatorRows>): Promise<any> =>
  (await getIndicatorRows(...asked)) ?? []

/** A page of an indicator's rows, and the sums of all of them; nothing after an error, which is shown. */
export const getIndicatorPage = async (
  indicatorId: string,
  criteria: CriteriaMap,
  paging: { offset: number; pageSize: number },
  options: RequestOptions = {},
): Promise<{ rows: Dict[]; sums?: Dict } | undefined> => {
  const parameters = { indicatorId, criteria: checkDVCriteria(criteria), paging }
  const { response } = await ask('kpiIndicatorDataList', parameters, { screenRead: true, ...options })
  const { status, result } = response
  if (status !== 'success') {
    if (!options.quiet) showServerError(response)
    return undefined
  }
  const sums = result?.aggregatecolumns
  return { rows: recordsIn(removeAggregate(result?.rows ?? result)), sums }
}

/** What a record is asked by: its id and who holds it, or values that it has. */
const recordParameters = (item: MenuItem, values: Dict): Dict => {
  const { getIndicatorId, srcindicatorid, getdataid, actionmetadataid, pageRows } = item
  const recordId = values.recordId ?? getdataid
  return {
    indicatorId: getIndicatorId || srcindicatorid,
    ...(isEmpty(getIndicatorId) && { crudIndicatorId: pageRows ? actionmetadataid : null, isLookupRowData: 1 }),
    ...(isEmpty(recordId) ? values : { recordId }),
  }
}

const readRecord = async (parameters: Dict): Promise<Dict | undefined> => {
  const { response } = await ask('kpiIndicatorGetData', parameters, { screenRead: true })
  if (response.status === 'success') return firstRecord(response.result) ?? {}
  showServerError(response)
}

/** One record; an empty one where there is none, nothing when it could not be read, of which the user is told. */
export const getDataStandartRowData = (item: MenuItem, values: Dict = {}) => readRecord(recordParameters(item, values))

/** The same, asked by the item's own members. */
export const getDataStandartRowDataQuery = (item: MenuItem) =>
  readRecord({ indicatorId: item.srcindicatorid, ...item, isLookupRowData: 1 })

/** A page of charts, with the place of each; nothing when it could not be read, of which the user is told. */
export const getVelmorantDashboardConfig = async (indicatorId: unknown): Promise<Dict | undefined> => {
  const { response } = await ask('kpiIndicatorDashboardConfig', { indicatorId }, { screenRead: true })
  if (response.status !== 'success') {
    showServerError(response)
    return undefined
  }
  if (isBlank(response.result)) return {}
  if (typeof response.result === 'object') return response.result
  showServerError({ status: 'error', text: 'answerUnreadable' })
}

/** One chart: its option and its data, which stand beside the result. A refusal goes to who asks. */
export const getDataStandartChartConfig = async (
  indicatorId: unknown,
  options?: RequestOptions,
): Promise<Dict | undefined> => {
  const { response } = await ask('kpiIndicatorChartDataConfig', { indicatorId }, { screenRead: true, ...options })
  if (response.status === 'success') return response
  if (!options?.quiet) showServerError(response)
}

/** The record that a step of a checklist has made for a request before; nothing when there is none. */
export const getCheckListLog = async (
  { srcRefStructureId, trgRefStructureId, srcRecordId }: Dict,
  signal?: AbortSignal,
) => {
  const parameters = {
    filtersrcrefstructureid: srcRefStructureId,
    filtertrgrefstructureid: trgRefStructureId,
    filtersrcrecordid: srcRecordId,
  }
  const { response } = await serverData('Get_MDRM_velmorant_004', parameters, '', { screenRead: true, signal })
  return response.status === 'success' ? firstRecord(response.result)?.trgrecordid : undefined
}

/** Adds a record, or changes the one with the given id. */
export const sendStandartData = (indicatorId: unknown, values: Dict, crudIndicatorId: unknown, id: unknown) =>
  sendChange(
    'kpiIndicatorDataSave',
    { indicatorId, crudIndicatorId, ...values, id: id ?? '' },
    { target: url.kpiServerUrl },
  )

export const deleteDataStandartRow = (
  indicatorId: unknown,
  crudIndicatorId: unknown,
  selectedRows: Dict,
  listIndicatorId: unknown,
  options?: ChangeOptions,
) =>
  sendChange(
    'kpiIndicatorRemoveData',
    { indicatorId, crudIndicatorId, selectedRows, listIndicatorId },
    { ...options, target: url.kpiServerUrl },
  )
