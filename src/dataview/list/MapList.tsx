import { useEffect } from 'react'
import { RecordMap } from '@/controls/map'
import type { ListProps } from './host'

/** More would neither be read nor drawn without a stutter. */
const most = 1000

// Other lists leave room beside and below their rows.
const edgeToEdge = { paddingHorizontal: 0, paddingBottom: 0, marginHorizontal: 0, marginBottom: 0 }

/** Rows as markers on a map. Nobody scrolls there to the next page, so it is asked for as soon as one has come. */
export const MapList = ({ mainConfig, config, widget, rows, host, paging, fitted }: ListProps) => {
  const asks = !!paging && !paging.isLoadingNext && !paging.endsEarly && rows.length < most
  useEffect(() => {
    if (asks) paging.next()
  }, [asks, rows.length])
  return (
    <RecordMap
      records={rows}
      fields={config}
      config={mainConfig}
      onOpen={host.press}
      style={[widget.bodyStyle, edgeToEdge, fitted && { height: 320 }]}
    />
  )
}
