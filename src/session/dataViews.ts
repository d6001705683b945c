import { setValues } from '@/core/globValue'
import { type RequestOptions, serverData, serverDataChecked, showServerError } from '@/core/request'
import type { CriteriaMap, Dict, ScreenConfig } from '@/core/types'
import { asList, checkDVCriteria, isEmpty, isGiven, isObject, isOn, isRecord, removeAggregate } from '@/core/values'
import { documentIn } from './viewLog'

interface DataViewRow extends Dict {
  /** Place of the row within its page, from 0. */
  rowsIndex: number
  checkedType?: 'true'
}

/** What a question for rows can say besides. */
interface RowsOptions extends RequestOptions {
  /** From 1. */
  page?: number
  sortColumn?: string
  sortType?: string
  /** Of the list that asks. */
  config?: ScreenConfig
}

const command = 'PL_MDVIEW_004'
/** Rows that come at once. */
export const DATA_SIZE = 50
const screenRead: RequestOptions = { screenRead: true }

const sorting = (column?: string, type?: string) => (column ? { [column]: { sorttype: type } } : {})

/** A tree starts with the rows that have no parent, unless the caller asks for others. */
const treeParameters = (config: ScreenConfig | undefined | null, criteria: CriteriaMap) => {
  if (!config || !isOn(config.treeGrid)) return {}
  const parent = String(config.gridMetaParentId?.fieldpath ?? '').toLowerCase()
  if (parent && isEmpty(criteria[parent])) criteria[parent] = { 0: { operator: 'IS NULL', operand: '' } }
  return { treegrid: '1' }
}

// The first row tells that the list shows documents: the time spent on them is logged.
const markDocuments = (row: Dict) => {
  const document = documentIn(row)
  if (document.ecmContent) setValues({ writeLog: '1', ...document })
}

/**
 * One page of a list. The criteria are cleaned in place. After an error, which is shown unless the call is a quiet one,
 * the record holds `Service_Status` "error"; without a result there is nothing.
 */
export const getDataViewData = async (
  id: string,
  criteria?: CriteriaMap | null,
  {
    page = 1,
    sortColumn,
    sortType,
    config,
    ignorePermission,
    ...options
  }: RowsOptions & { ignorePermission?: boolean } = {},
): Promise<DataViewRow[] | { Service_Status: 'error' } | undefined> => {
  const asked = criteria ?? {}
  const tree = treeParameters(config, asked)
  const { response } = await serverData(
    command,
    {
      systemmetagroupid: id,
      criteria: checkDVCriteria(asked),
      paging: { sortcolumnnames: sorting(sortColumn, sortType), offset: page, pageSize: DATA_SIZE },
      pagingWithoutAggregate: '1',
      ...tree,
      ...(ignorePermission && { ignorePermission: '1' }),
    },
    '',
    { ...screenRead, ...options },
  )
  const { status, result } = response
  const isUnreadable = !isEmpty(result) && typeof result !== 'object'
  const failure = status === 'error' ? 'requestError' : isUnreadable && 'answerUnreadable'
  if (failure) {
    if (!options.quiet) showServerError(response, failure)
    return { Service_Status: 'error' }
  }
  if (isEmpty(result)) return undefined
  const rows = asList<DataViewRow>(removeAggregate(result)).filter(isObject)
  const checked = isOn(config?.isDataView) && isGiven(config?.Style?.defaultselect)
  rows.forEach((row, rowsIndex) => {
    if (checked) row.checkedType = 'true'
    row.rowsIndex = rowsIndex
  })
  if (rows[0]) markDocuments(rows[0])
  return rows
}

/** Sums, counts and the like of a list's columns. Their rows are asked for besides: that call tells what is wrong. */
export const getDataViewDataAggregate = async (
  id: string,
  criteria?: CriteriaMap | null,
  config?: ScreenConfig,
): Promise<Dict | undefined> => {
  const asked = criteria ?? {}
  const tree = treeParameters(config, asked)
  const parameters = {
    systemmetagroupid: id,
    criteria: checkDVCriteria(asked),
    pagingWithoutAggregate: '2',
    ...tree,
    paging: { offset: 1, pageSize: 1 },
  }
  const { response } = await serverData(command, parameters, '', { ...screenRead, quiet: true })
  return response.status === 'success' ? response.result?.aggregatecolumns : undefined
}

const onlyRecords = (answer: Dict): Dict<Dict> =>
  Array.isArray(answer)
    ? (answer.filter(isObject) as Dict)
    : Object.fromEntries(Object.entries(answer).filter(([, value]) => isObject(value)))

/** The rows to choose from, keyed "0", "1" … beside `aggregatecolumns` and `paging`; nothing after an error. */
export const getLookUpData = async (
  id: string,
  criteria?: CriteriaMap | null,
  { page = 1, size = 300, sortColumn, sortType, config, ...options }: RowsOptions & { size?: number } = {},
): Promise<Dict<Dict> | undefined> => {
  const asked = criteria ?? {}
  const tree = treeParameters(config, asked)
  const paging = { sortcolumnnames: sorting(sortColumn, sortType), pageSize: size, offset: page }
  const parameters = {
    systemmetagroupid: id,
    ignorePermission: '1',
    pagingWithoutAggregate: '1',
    criteria: asked,
    paging,
    ...tree,
  }
  const answer = await serverDataChecked(command, parameters, '', options)
  if (isRecord(answer)) return onlyRecords(answer)
  if (isEmpty(answer)) return answer
  if (options.quiet) throw new Error('answerUnreadable')
  showServerError({ status: 'error', text: 'answerUnreadable' })
}

export const noSuchMetadata = 'metaDataID олдсонгүй'

/** The id that belongs to a metadata code, or `noSuchMetadata`. */
export const getFunctionMetaDataId = async (metaDataCode: string): Promise<string> => {
  const parameters = { systemmetagroupid: '1544082958292969', ignorePermission: '1', metaDataCode }
  const { response } = await serverData(command, parameters)
  const rows = response.status === 'success' ? asList<Dict>(removeAggregate(response.result)) : []
  return String(rows[0]?.id ?? noSuchMetadata)
}
