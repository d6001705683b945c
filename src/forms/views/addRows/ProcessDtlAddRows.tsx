import { useMemo } from 'react'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { DataViewScreen } from '@/dataview'
import { sessionOf } from '@/dataview/listSession'
import { groupHost } from '../../rows/rowHosts'
import { type FormSession, screenForm } from '../../session'
import { PickList } from './PickList'
import { RowEditor } from './RowEditor'

interface ListedRows {
  form: FormSession
  group: FieldMeta
  config: ScreenConfig
  rows?: Dict | Dict[]
}

/** Rows that the form has, only to be looked at. */
const ShownRows = ({ form, group, config, rows }: ListedRows) => {
  const host = useMemo(() => ({ ...groupHost(form, group, true), press: () => undefined }), [form, group])
  return <DataViewScreen config={config} value={asList(rows)} host={host} />
}

interface Props {
  /** Without one: that of the screen. */
  form?: FormSession
  dtlConfig?: FieldMeta
  /** A list and its rows, or no list for the row that is being edited. */
  configAndData?: { config?: ScreenConfig | null; data?: Dict | Dict[] }
}

/** What windows over a form show of one of its row groups. */
export const ProcessDtlAddRows = ({ form = screenForm(), dtlConfig, configAndData }: Props) => {
  if (dtlConfig?.recordtype !== 'rows') return null
  const { config, data } = configAndData ?? {}
  if (!config) return <RowEditor form={form} />
  return sessionOf(config) ? (
    <PickList form={form} group={dtlConfig} config={config} />
  ) : (
    <ShownRows form={form} group={dtlConfig} config={config} rows={data} />
  )
}
