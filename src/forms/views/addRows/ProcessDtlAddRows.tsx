import { useMemo } from 'react'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'
import { RenderGroup } from '@/dataview'
import { sessionOf } from '@/dataview/listSession'
import { useTemplates } from '@/themes'
import { type FormSession, screenForm } from '../../session'
import { groupHost } from '../rowHosts'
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
  useTemplates(config)
  const host = useMemo(() => ({ ...groupHost(form, group, true), press: () => undefined }), [form, group])
  return (
    <RenderGroup
      mainConfig={form.config}
      config={config.ShowColumn ?? []}
      widget={config.widget ?? {}}
      rows={asList(rows)}
      host={host}
      dtlConfig={group}
    />
  )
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
