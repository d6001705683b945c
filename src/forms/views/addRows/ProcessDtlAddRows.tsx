import { useMemo } from 'react'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { DataViewScreen } from '@/dataview'
import { sessionOf } from '@/dataview/listSession'
import { groupHost } from '../../rows/rowHosts'
import { PickList } from './PickList'
import { RowEditor } from './RowEditor'

interface ListedRows {
  group: FieldMeta
  config: ScreenConfig
  rows?: Dict | Dict[]
}

/** Rows that the form has, only to be looked at. */
const ShownRows = ({ group, config, rows }: ListedRows) => {
  const host = useMemo(() => ({ ...groupHost(group, true), press: () => undefined }), [group])
  return <DataViewScreen config={config} value={asList(rows)} host={host} />
}

interface Props {
  dtlConfig?: FieldMeta
  /** A list and its rows, or no list for the row that is being edited. */
  configAndData?: { config?: ScreenConfig | null; data?: Dict | Dict[] }
}

/** What windows over a form show of one of its row groups. */
export const ProcessDtlAddRows = ({ dtlConfig, configAndData }: Props) => {
  if (dtlConfig?.recordtype !== 'rows') return null
  const { config, data } = configAndData ?? {}
  if (!config) return <RowEditor />
  return sessionOf(config) ? (
    <PickList group={dtlConfig} config={config} />
  ) : (
    <ShownRows group={dtlConfig} config={config} rows={data} />
  )
}
