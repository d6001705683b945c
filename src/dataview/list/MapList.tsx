import { RecordMap } from '@/controls/map'
import type { ListProps } from './host'
import { useAllRows } from './useAllRows'

// Other lists leave room beside and below their rows.
const edgeToEdge = { paddingHorizontal: 0, paddingBottom: 0, marginHorizontal: 0, marginBottom: 0 }

/** Rows as markers on a map. */
export const MapList = ({ mainConfig, config, widget, rows, host, paging, fitted }: ListProps) => {
  useAllRows(paging, rows.length)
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
