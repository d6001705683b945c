/*
 * Runs the commands found in the model's command map: the command name picks a form and a mode,
 * and the mode decides between reading, deleting and saving. Reads take their ids from the
 * signed-in user or from the call, while writes happen inside a store transaction. A save can
 * carry a workflow status change along, and an insert is followed by a notice once the transaction
 * is over.
 */
import { now } from '../company/made.ts'
import type { SaveContext } from '../definitions.ts'
import type { KnownForm } from '../model.ts'
import { Refusal } from '../protocol/answers.ts'
import { deleteRecord, readMany, readRecord, saveMany, saveRecord } from '../records/form.ts'
import { type Call, type Dict, demand, type Reply, userOf } from './call.ts'
import { notifyOfSave } from './notices.ts'
import { changeSavedStatus } from './workflow.ts'

/**
 * Operands come first, then the plain id, without the empty ones: an operand 5 beside id 7 gives
 * ["5", "7"]. An object would become meaningless text, hence the refusal.
 */
const askedIds = ({ parameters }: Call) => {
  const operands = Object.values((parameters.criteria?.id ?? {}) as Record<string, Dict>).map(({ operand }) => operand)
  if (operands.some((operand) => operand && typeof operand === 'object')) throw new Refusal('Шүүлтийн утга буруу')
  return [...operands, parameters.id].filter(Boolean).map(String)
}
const forMany = (form: KnownForm): form is KnownForm & { many: string } => !!form.many

/** The commands that a form's definition brings with it: "CUSTOMER_001", "CUSTOMER_004" … */
export const runFormCommand = (call: Call): Reply | undefined => {
  const found = call.model.commands.get(call.command)
  if (!found) return undefined
  const { model, store, parameters, session } = call
  const { form, mode } = found
  if (!form.open) demand(call, form.area, mode === 'read' || mode === 'view' ? 'sees' : 'edits', form.title)
  if (mode === 'read' || mode === 'view') {
    const ids = form.own ? [userOf(call).employeeid] : askedIds(call)
    if (forMany(form)) return { result: readMany(model, store, form, ids) }
    const result = ids.length ? readRecord(model, store, form, ids[0], mode === 'view') : null
    // A user without one of their own is told nothing; a record that was asked for by its id must be there.
    if (ids.length && !result && !form.own) throw new Refusal('Бичлэг олдсонгүй')
    return { result }
  }
  if (mode === 'delete') {
    store.transaction(() => deleteRecord(model, store, form, String(parameters.id)))
    return { result: { id: String(parameters.id) } }
  }
  const context: SaveContext = {
    mode,
    employeeid: session ? userOf(call).employeeid : null,
    now: now(),
    find: store.all,
    change: store.run,
  }
  const result = store.transaction(() => {
    const save = forMany(form) ? saveMany : saveRecord
    const saved = save(model, store, form as KnownForm & { many: string }, parameters, context)
    // Stays inside the callback so that the save and the status change share one transaction.
    changeSavedStatus(call)
    return saved
  })
  // Placed after the transaction, so a save that throws sends no notice.
  if (mode === 'insert') notifyOfSave(call, form, result as Dict)
  return { result }
}
