/*
 * Draws one sample with the form screen or, when its config is a data view, with the list screen.
 * The offers decide what the list's host hands out: how many row actions, whether rows can be
 * ticked, and whether the session is marked as refused. Presses and actions do nothing here.
 */
import { useMemo } from 'react'
import '@/controls'
import { recordPlace } from '@/controls/field'
import { Colors } from '@/core/config'
import type { Dict } from '@/core/types'
import { palette } from '@/core/ui'
import { asList, isOn } from '@/core/values'
import { DataViewScreen, type ListHost, type RowAction } from '@/dataview'
import { sessionFor } from '@/forms/session'
import { FormScreen } from '@/forms/views'
import type { Offers } from './hardCases'
import type { Sample } from './sample'

const action = (label: string, icon: string, color: string): RowAction => ({ label, icon, color, run: () => {} })
const actions = [
  action('Засах', 'pencil', Colors.DEFAULT_COLOR),
  action('Устгах', 'trash', palette.danger),
  action('Төлөв', 'exchange-alt', palette.success),
]

interface Props {
  sample: Sample
  offers?: Offers
  /** As a screen of its own, which scrolls by itself. */
  isScreen?: boolean
}

/** A sample as part of a page, drawn by what draws real screens. */
export const SampleView = ({ sample: { config, data }, offers = {}, isScreen }: Props) => {
  // Memoised so that the host stays the same object until the config or one of the two offers it
  // is built from changes. An offer of 2 gives the first two actions, no offer an empty list.
  const host = useMemo(
    (): ListHost => ({
      placeOf: (row) =>
        recordPlace(row, { kind: 'listRow', config: () => config, rowName: () => String(config.title) }),
      press: () => {},
      actions: actions.slice(0, offers.actions ?? 0),
      ...(offers.ticks && { tick: () => {} }),
    }),
    [config, offers.actions, offers.ticks],
  )
  const height = isScreen ? undefined : 'auto'
  // Runs while rendering, since an effect would come after the screen below had first drawn with a
  // session not yet refused.
  useMemo(() => {
    if (offers.isRefused) sessionFor(config, { data: data as Dict }).isRefused = true
  }, [config])
  if (!isOn(config.isDataView)) return <FormScreen config={config} value={data} height={height} />
  return <DataViewScreen config={config} value={asList(data)} host={host} height={height} />
}
