import { unansweredCalls } from '@/core/request'
import type { ExpressionState, FieldMeta } from '@/core/types'
import { isBlank, readPath } from '@/core/values'
import {
  type Change,
  type Handler,
  publishForm,
  type RowRef,
  type RunEnd,
  rerunLoad,
  runHandler,
  type UndoPoint,
} from '@/expressions'
import { publishData } from './publish'
import { followBasket } from './rows/followBasket'
import type { FormSession } from './session'

/** Shows what a script has changed. False when its form is no longer shown. */
const show = async (form: FormSession, run: Promise<RunEnd>): Promise<boolean> => {
  const { ended } = await run
  if (ended === 'closed' || !form.isOpen) return false
  // Also after a failure: what the script has written by then is in the record, and would be saved.
  publishForm(form.config)
  return true
}

/** What scripts have defined for a change of the field. */
export const changeHandler = (state: ExpressionState | undefined, { parampath }: FieldMeta): Handler | undefined => {
  const handler = readPath(state, `${String(parampath).toLowerCase()}function`)
  return typeof handler === 'function' ? handler : undefined
}

export const runFormHandler = (
  form: FormSession,
  handler: Handler,
  row?: RowRef,
  change?: Change,
  undoPoint?: UndoPoint,
): Promise<boolean> => show(form, runHandler(form.config, handler, row, change, undoPoint))

/** Works the row out that is open in the row editor, as the form was when it was opened. */
export const workOutRow = (form: FormSession, row: RowRef): Promise<boolean> => show(form, rerunLoad(form.config, row))

/** Rows have come or gone: totals and the like are worked out anew, as when the form was opened. */
export const rowsChanged = async (form: FormSession): Promise<void> => {
  if (!form.isOpen) return
  if (isBlank(form.config.loadexpressionstring)) return publishData(form)
  followBasket(form)
  const before = unansweredCalls()
  await show(form, rerunLoad(form.config))
  form.lacksAnswers = unansweredCalls() !== before
}
