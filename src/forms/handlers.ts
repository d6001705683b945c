import { globValue } from '@/core/globValue'
import { type Handler, publishForm, type RowPlace, runHandler } from '@/expressions'
import { isOpenForm } from './formState'
import { tidyRows } from './rows/rowGroup'

/** Runs a script's handler and shows what it has changed. False when its form is no longer shown. */
export const runFormHandler = async (handler: Handler, row?: RowPlace): Promise<boolean> => {
  const config = globValue.mainConfig ?? {}
  const { ended } = await runHandler(config, handler, row)
  if (ended === 'closed' || !isOpenForm(config)) return false
  // Also after a failure: what the script has written by then is in the record, and would be saved.
  tidyRows(config, globValue.data)
  publishForm()
  return true
}
