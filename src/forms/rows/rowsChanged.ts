import { globValue } from '@/core/globValue'
import { publishForm, rerunLoad } from '@/expressions'
import { isOpenForm } from '../formState'
import { tidyRows } from './rowGroup'

/** Rows have come or gone: totals and the like are worked out anew, as when the form was opened. */
export const rowsChanged = async () => {
  const config = globValue.mainConfig!
  const { ended } = await rerunLoad(config)
  if (ended === 'closed' || ended === 'failed' || !isOpenForm(config)) return
  tidyRows(config, globValue.data)
  publishForm()
}
