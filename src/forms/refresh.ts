import { LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { CriteriaMap, Dict, ScreenConfig } from '@/core/types'
import { isEmpty } from '@/core/values'
import { getProcessValue } from '@/session'
import { isChanged, isOpenForm, noteLoaded } from './formState'
import { readRecord } from './load'
import { comboValueUpdate } from './lookups/names'
import { publishData } from './publish'
import { tidyRows } from './rows/rowGroup'
import { rowsChanged } from './rows/rowsChanged'
import type { ProcessConfig } from './types'

/** Replaces the open form's record by the answer of a command; without one it stays. */
export const refreshProcessData = async (
  command: string,
  parameters: { criteria?: CriteriaMap },
  data: Dict,
): Promise<void> => {
  const config = globValue.mainConfig!
  for (const conditions of Object.values<Dict>(parameters.criteria ?? {})) {
    const named = data[String(conditions[0]?.operand)]
    if (!isEmpty(named)) conditions[0].operand = named
  }
  LoaderModal.show()
  try {
    const answer = await getProcessValue<Dict>(command, parameters).catch(() => undefined)
    if (!answer || !isOpenForm(config)) return
    globValue.data = answer
    publishData()
  } finally {
    LoaderModal.hide()
  }
}

/** Reads the form's record again, after another screen may have changed it. What the user has filled in stays. */
export const refreshForm = async (screen: ScreenConfig): Promise<void> => {
  const config = screen as ProcessConfig
  const fresh = await readRecord(config)
  if (!fresh || !isOpenForm(config)) return
  tidyRows(config, fresh)
  await comboValueUpdate(config, fresh)
  if (!isOpenForm(config)) return
  const changed = Object.keys(globValue.data).filter((name) => isChanged(config, name, globValue.data[name]))
  const kept = Object.fromEntries(changed.map((name) => [name, globValue.data[name]]))
  globValue.data = { ...fresh, ...kept }
  await rowsChanged()
  noteLoaded(config, { ...globValue.data, ...Object.fromEntries(changed.map((name) => [name, fresh[name]])) })
}
