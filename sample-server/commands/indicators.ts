import { Refusal } from '../protocol/answers.ts'
import type { Call, Commands } from './call.ts'
import { runFormCommand } from './records.ts'
import { readRows } from './rows.ts'

/** The company keeps no records of the indicator kind of its own: its lists answer for them, by their ids. */
const rowsOf = (call: Call, criteria: unknown) => {
  const { indicatorId, paging } = call.parameters
  const parameters = { systemmetagroupid: indicatorId, criteria, paging, pagingWithoutAggregate: '1' }
  const {
    aggregatecolumns: _,
    paging: __,
    ...rows
  } = readRows({ ...call, parameters }).result as Record<string, unknown>
  return rows
}

const onForm = (call: Call, mode: '001' | '002' | '005', parameters: Call['parameters']) => {
  const form = call.model.listsById.get(String(call.parameters.indicatorId))?.form
  const reply = form && runFormCommand({ ...call, command: `${form.toUpperCase()}_${mode}`, parameters })
  if (!reply) throw new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')
  return reply
}

export const indicatorCommands: Commands = {
  kpiIndicatorDataList: { for: 'user', run: (call) => ({ result: { rows: rowsOf(call, call.parameters.criteria) } }) },
  kpiIndicatorGetData: {
    for: 'user',
    run: (call) => {
      const [row] = Object.values(rowsOf(call, { id: [{ operator: '=', operand: call.parameters.recordId }] }))
      return { result: row ?? null }
    },
  },
  kpiIndicatorDataSave: {
    for: 'user',
    run: (call) => {
      const { indicatorId: _, crudIndicatorId: __, ...record } = call.parameters
      return onForm(call, record.id ? '002' : '001', record)
    },
  },
  kpiIndicatorRemoveData: {
    for: 'user',
    run: (call) => {
      const [row] = Object.values((call.parameters.selectedRows ?? {}) as Record<string, { id?: string }>)
      return onForm(call, '005', { id: row?.id })
    },
  },
}
