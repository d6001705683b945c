import { now } from '../company/made.ts'
import type { SaveContext } from '../definitions.ts'
import { Refusal } from '../protocol/answers.ts'
import { deleteRecord, readRecord, saveRecord } from '../records/form.ts'
import { type Call, type Dict, demand, type Reply, userOf } from './call.ts'
import { changeSavedStatus } from './workflow.ts'

const oneOperand = (criterion: Dict | undefined) => {
  const condition = criterion && (Array.isArray(criterion) ? criterion[0] : criterion['0'])
  if (condition?.operand && typeof condition.operand === 'object') throw new Refusal('Шүүлтийн утга буруу')
  return condition?.operand ? String(condition.operand) : undefined
}

/** The commands that a form's definition brings with it: "CUSTOMER_001", "CUSTOMER_004" … */
export const runFormCommand = (call: Call): Reply | undefined => {
  const found = call.model.commands.get(call.command)
  if (!found) return undefined
  const { model, store, parameters, session } = call
  const { form, mode } = found
  if (!form.open) demand(call, form.area, mode === 'read' || mode === 'view' ? 'sees' : 'edits', form.title)
  if (mode === 'read' || mode === 'view') {
    const id = oneOperand(parameters.criteria?.id) ?? parameters.id
    return { result: id ? readRecord(model, store, form, id, mode === 'view') : null }
  }
  if (mode === 'delete') {
    store.transaction(() => deleteRecord(model, store, form, String(parameters.id)))
    return { result: { id: String(parameters.id) } }
  }
  const context: SaveContext = {
    mode,
    employeeid: session ? userOf(call).employeeid : null,
    userkeyid: session?.key?.id ?? null,
    now: now(),
    find: store.all,
  }
  return {
    result: store.transaction(() => {
      const saved = saveRecord(model, store, form, parameters, context)
      changeSavedStatus(call)
      return saved
    }),
  }
}
