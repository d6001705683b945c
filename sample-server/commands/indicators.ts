import { inLanguage } from '../company/english.ts'
import type { Mode } from '../definitions.ts'
import { indicatorMetadata, methodMetadata, methodWith } from '../metadata/indicator.ts'
import { Refusal } from '../protocol/answers.ts'
import { type Call, type Commands, type Dict, demand, mayOpen } from './call.ts'
import { runFormCommand } from './records.ts'
import { readRows } from './rows.ts'

const unknown = () => new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')

const indicatorWith = (call: Call, id: unknown) => {
  const found = call.model.defined('indicators', id)
  return found && { ...found.definition, name: found.name, id: found.id, area: found.area }
}

/** The list that has an indicator's rows. Every list answers as an indicator too, by its own id. */
const listOf = (call: Call) => {
  const { list } = indicatorWith(call, call.parameters.indicatorId) ?? {}
  const known = list ? call.model.list(list) : call.model.listsById.get(String(call.parameters.indicatorId))
  if (!known) throw unknown()
  return known
}

const rowsOf = (call: Call, criteria: unknown) => {
  const parameters = { systemmetagroupid: listOf(call).id, criteria, paging: call.parameters.paging }
  return readRows({ ...call, parameters }).result as Dict
}

const onForm = (call: Call, mode: '001' | '002' | '004' | '005', parameters: Dict) => {
  const form = indicatorWith(call, call.parameters.indicatorId)?.form ?? listOf(call).form
  const reply = form && runFormCommand({ ...call, command: `${form.toUpperCase()}_${mode}`, parameters })
  if (!reply) throw unknown()
  return reply
}

const definition = (call: Call, indicatorId: unknown, method?: Mode) => {
  const indicator = indicatorWith(call, indicatorId)
  if (!indicator) throw unknown()
  const may = mayOpen(call, { ...call.model.open(indicator.name), right: 'edits' })
  if (method && !may) demand(call, indicator.area, 'edits', indicator.title)
  demand(call, indicator.area, 'sees', indicator.title)
  const answer = method ? methodMetadata(call.model, indicator, method) : indicatorMetadata(call.model, indicator, may)
  // The indicator's own record travels as a text.
  const record = inLanguage(JSON.parse(answer.jsonconfig), call.language)
  return { result: { ...inLanguage(answer, call.language), jsonconfig: JSON.stringify(record) } }
}

const methodOf = (call: Call, id: unknown) => {
  const found = methodWith(call.model, id)
  if (!found) throw unknown()
  return definition(call, call.model.open(found.name).id, found.mode)
}

export const indicatorCommands: Commands = {
  getChecklistInfo_004: {
    for: 'user',
    run: (call) => {
      const { filtermainid, filtercrudid } = call.parameters
      return filtercrudid ? methodOf(call, filtercrudid) : definition(call, filtermainid)
    },
  },
  mobileMethodInfo_004: { for: 'user', run: (call) => methodOf(call, call.parameters.filtermainid) },
  kpiIndicatorDataList: {
    for: 'user',
    run: (call) => {
      const { aggregatecolumns, paging, ...rows } = rowsOf(call, call.parameters.criteria)
      return { result: { rows, aggregatecolumns, paging } }
    },
  },
  kpiIndicatorGetData: {
    for: 'user',
    run: (call) => {
      const { recordId: id, indicatorId } = call.parameters
      if (indicatorWith(call, indicatorId)) return onForm(call, '004', { id })
      const { aggregatecolumns: _, paging: __, ...rows } = rowsOf(call, { id: [{ operator: '=', operand: id }] })
      return { result: Object.values(rows)[0] ?? null }
    },
  },
  kpiIndicatorDataSave: {
    for: 'user',
    run: (call) => {
      const { indicatorId: _, crudIndicatorId: __, endToEndLog: ___, ...sent } = call.parameters
      // Clients send the names of chosen rows along.
      const record = Object.fromEntries(Object.entries(sent).filter(([path]) => !path.toLowerCase().endsWith('_desc')))
      return onForm(call, record.id ? '002' : '001', record)
    },
  },
  kpiIndicatorRemoveData: {
    for: 'user',
    run: (call) => onForm(call, '005', { id: call.parameters.selectedRows?.id }),
  },
}
