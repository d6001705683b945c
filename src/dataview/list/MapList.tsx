import { useEffect } from 'react'
import { RecordMap } from '@/controls/map'
import type { ListProps } from './host'

/** More would neither be read nor drawn without a stutter. */
const most = 1000

// What other lists leave free around their rows.
const edgeToEdge = {
  padding: 0,
  paddingHorizontal: 0,
  paddingVertical: 0,
  paddingTop: 0,
  margin: 0,
  marginTop: 0,
  marginHorizontal: 0,
}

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
