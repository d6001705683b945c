import { url } from '@/core/config'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { basketKey, detailRows, keepDetailRows } from '@/core/rowBasket'
import { checkRelationSaveAction, checkRowsRelationCrud } from '@/core/save'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, ScreenConfig, ServerResponse } from '@/core/types'
import {
  asList,
  firstRecord,
  isBlank,
  isEmpty,
  isObject,
  isOn,
  lower,
  readOptions,
  readPath,
  recordsIn,
  writePath,
} from '@/core/values'
import { type FormSession, keyOf, type RecordStore, targetOf } from '@/forms'
import { sendChange, sendStandartData } from '@/session'
import { detailPathOf, idOf, setMapDetailConfig } from './mappings'
import type { IndicatorConfig, IndicatorRelation } from './types'

const configOf = ({ config }: FormSession): IndicatorConfig => config as ScreenConfig as IndicatorConfig

/** Where the relations of indicators keep what they save, and the method that takes it. */
const relationStore = { indicatorId: '17157471474793', crudIndicatorId: '196180132' }

const hasMappings = (relation: IndicatorRelation) => recordsIn(relation.mapdetailconfig).length > 0

/** Which process or indicator stores what the relation saves. A detail saves as the relation does that it belongs to. */
export const getSaveInfoRelation = ({ relationdtl }: IndicatorConfig, relation: IndicatorRelation) => {
  if (!hasMappings(relation)) {
    const { savemetadataid, saveindicatorid } = relation
    return { dtlPath: '', saveMetaId: savemetadataid, saveIndicatorId: saveindicatorid }
  }
  const mappings = JSON.stringify(relation.mapdetailconfig)
  const owner = relationdtl.find(({ inheritdetailconfig }) =>
    recordsIn(inheritdetailconfig).some(({ mapdetailconfig }) => JSON.stringify(mapdetailconfig) === mappings),
  )
  return {
    dtlPath: detailPathOf(relation),
    saveMetaId: owner?.savemetadataid,
    saveIndicatorId: owner?.saveindicatorid,
  }
}

/** Detail fields that must be there, and what to say when they are not. */
const requiredDetails = ({ relationdtl, crudId }: IndicatorConfig): { field: string[]; message?: string } => {
  const options = relationdtl
    .flatMap(({ inheritdetailconfig }) => recordsIn(inheritdetailconfig))
    .filter(({ srcindicatorid, jsonconfig }) => !isEmpty(jsonconfig) && String(srcindicatorid) === String(crudId))
    .map(({ jsonconfig }) => readOptions(jsonconfig))
  return {
    field: asList<string>(options.findLast(({ required }) => !isEmpty(required))?.required),
    message: options.findLast(({ requiredMessage }) => !isEmpty(requiredMessage))?.requiredMessage,
  }
}

/** What forms write into the rows of their groups. */
const marks = ['rowsIndex', 'rowstatemobile', 'checkid', 'checkType']
/** A row as the server wants it: without the chosen rows that stand beside its lookups. */
const sentRow = (row: Dict): Dict =>
  Object.fromEntries(
    Object.entries(row).filter(
      ([name, value]) => !marks.includes(name) && !(name.includes('combo') && isObject(value)),
    ),
  )

/** Puts the detail rows into the record, the removed ones last. Fails when some must be there and are not. */
const addDetailRows = (input: Dict, path: string, config: IndicatorConfig, data: Dict) => {
  const rows = detailRows(basketKey(config))
  const given = setMapDetailConfig(undefined, data)
  if (path && rows.length)
    writePath(
      input,
      path,
      rows.map((row) => ({ ...sentRow(row), ...given })),
    )
  const { field, message } = requiredDetails(config)
  if (field.some((name) => isBlank(readPath(input, lower(name))))) {
    throw new Error(message ?? translate('fillRequired'))
  }
  const removed = asList<Dict>(globValue.deleteBasketRowsArray)
  if (path && removed.length) writePath(input, path, [...asList(readPath(input, path)), ...removed.map(sentRow)])
}

/** The record as an indicator takes it: of a lookup whose row was chosen, the id. */
const withIds = (input: Dict, { detailinfo }: IndicatorConfig) => {
  for (const { datatype, paramrealpath } of detailinfo) {
    if (datatype !== 'combo' && datatype !== 'popup') continue
    const path = lower(paramrealpath).replace('_desc', '')
    const value = readPath(input, path)
    if (idOf(value) !== value) writePath(input, path, idOf(value))
  }
}

const complete = (form: FormSession, input: Dict): Dict => {
  const config = configOf(form)
  const relation = checkRelationSaveAction(config)
  withIds(input, config)
  if (relation && hasMappings(relation)) addDetailRows(input, detailPathOf(relation), config, form.data)
  // The steps of a checklist are logged together.
  if (isOn(config.isNormalRelation) && (!relation || hasMappings(relation))) {
    input.endToEndLog = { listIndicatorId: config.indicatorid, hdrId: config.logId ?? '' }
  }
  const status = form.data.setrowwfmstatus
  if (!isBlank(status)) input.setrowwfmstatus = { 0: { ...status, _userid: loginUserInfo?.userkeys?.[0]?.id } }
  return input
}

const send = async (form: FormSession, input: Dict) => {
  const config = configOf(form)
  const { indicatorid, crudId, isIndicator, metadataid, metaValueId } = config
  const id = form.data.id || (form.isNew ? undefined : form.target.id)
  const relation: IndicatorRelation | undefined = checkRelationSaveAction(config)
  const { saveMetaId, saveIndicatorId } = relation ? getSaveInfoRelation(config, relation) : {}
  const end =
    isEmpty(saveMetaId) && isEmpty(saveIndicatorId)
      ? await sendStandartData(indicatorid, input, crudId, id)
      : await sendChange(
          'kpiIndicatorDataSave',
          {
            ...relationStore,
            json_config: JSON.stringify(input),
            indicator_id: saveIndicatorId ?? null,
            meta_process_id: saveMetaId ?? null,
            crud_Id: crudId,
            list_id: isOn(isIndicator) ? indicatorid : metadataid,
            IS_JSON_DIRECTLY_SAVE: relation!.isjsondirectlysave,
            id: isEmpty(form.data.jsonToProcessHeaderId) ? '' : id,
          },
          { target: url.kpiServerUrl },
        )
  const record = firstRecord(end.answer?.response.result)
  // Attachments and checklists know the record by its id.
  if (record && metaValueId && !isEmpty(record[metaValueId])) record.id = record[metaValueId]
  if (end.answer && relation) {
    keepDetailRows(basketKey(config), [], false)
    globValue.deleteBasketRowsArray = []
  }
  return end
}

/** What opens the next step of a checklist once its request is saved. */
let openNextStep: ((config: IndicatorConfig) => unknown) | undefined
export const installChecklist = (next: typeof openNextStep) => {
  openNextStep = next
}

/** A saved request leads to its first step; an answer without a record leaves the user on the form. */
const follow = (form: FormSession, { response: { result } }: ServerResponse): boolean => {
  const config = configOf(form)
  if (isBlank(result)) return true
  const { id, endtoendloghdrid: logId } = firstRecord(result) ?? {}
  if (isEmpty(logId)) return false
  Object.assign(config, { getdataid: id, logId, hasSaved: true })
  // Coming back to the request changes it, and makes no second one.
  Object.assign(form.data, { id, [keyOf(config)]: id })
  form.target = targetOf(id)
  form.noteLoaded(form.data)
  openNextStep?.(config)
  return true
}

/** Detail rows are filled in and checked on forms of their own. */
const ownFields = (config: IndicatorConfig) => {
  const details = detailPathOf(checkRowsRelationCrud(config))
  const isOwn = (path: string) => path !== details && !path.startsWith(`${details}.`)
  return details ? config.detailinfo.filter(({ paramrealpath }) => isOwn(lower(paramrealpath))) : config.detailinfo
}

/** An indicator's records go to its own method, or through a relation to the process that stores them. */
export const recordStore = (config: IndicatorConfig, read: RecordStore['read']): RecordStore => ({
  read,
  fields: ownFields(config),
  complete,
  send,
  follow,
})
