import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { PickList } from './PickList'
import { RowEditor } from './RowEditor'

interface Props {
  dtlConfig?: FieldMeta
  /** A list and its rows, or no list for the row that is being edited. */
  configAndData?: { config?: ScreenConfig | null; data?: Dict | Dict[] }
}

/** What the screen for rows shows of a group. */
export const ProcessDtlAddRows = ({ dtlConfig, configAndData }: Props) => {
  if (dtlConfig?.recordtype !== 'rows') return null
  const { config, data } = configAndData ?? {}
  return config ? <PickList group={dtlConfig} config={config} rows={data} /> : <RowEditor />
}
