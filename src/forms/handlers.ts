import { globValue } from '@/core/globValue'
import type { ScreenConfig } from '@/core/types'
import { isBlank } from '@/core/values'
import { type Handler, publishForm, type RowPlace, type RunEnd, rerunLoad, runHandler } from '@/expressions'
import { isOpenForm } from './formState'
import { publishData } from './publish'
import { tidyRows } from './rows/rowGroup'

/** Shows what a script has changed. False when its form is no longer shown. */
const show = async (config: ScreenConfig, run: Promise<RunEnd>): Promise<boolean> => {
  const { ended } = await run
  if (ended === 'closed' || !isOpenForm(config)) return false
  // Also after a failure: what the script has written by then is in the record, and would be saved.
  tidyRows(config, globValue.data)
  publishForm()
  return true
}

export const runFormHandler = (handler: Handler, row?: RowPlace): Promise<boolean> => {
  const config = globValue.mainConfig ?? {}
  return show(config, runHandler(config, handler, row))
}

/** Works the row out that is open in the row editor, as the form was when it was opened. */
export const workOutRow = (group: string): Promise<boolean> => {
  const config = globValue.mainConfig ?? {}
  return show(config, rerunLoad(config, group))
}

/** Rows have come or gone: totals and the like are worked out anew, as when the form was opened. */
export const rowsChanged = async (config: ScreenConfig = globValue.mainConfig ?? {}): Promise<void> => {
  if (!isOpenForm(config)) return
  if (isBlank(config.loadexpressionstring)) publishData()
  else await show(config, rerunLoad(config))
}
