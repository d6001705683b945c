import { useMemo } from 'react'
import { stateEntry } from '@/controls/field'
import { coordinateField, RecordMap } from '@/controls/map'
import type { Dict } from '@/core/types'
import { isOn } from '@/core/values'
import type { DataViewConfig } from '../types'
import type { ListProps } from './host'
import { useAllRows } from './useAllRows'

// Other lists leave room beside and below their rows.
const edgeToEdge = { paddingHorizontal: 0, paddingBottom: 0, marginHorizontal: 0, marginBottom: 0 }

/** Rows as markers on a map. */
export const MapList = ({ mainConfig, dtlConfig, config, widget, rows, host, paging, fitted }: ListProps) => {
  useAllRows(paging, rows.length)
  // Who only asks for the same once more stays where he is on the map.
  const search = useMemo(() => JSON.stringify((mainConfig as DataViewConfig).CriteriaJson), [paging?.topic])
  /** In a form the script of the places says what a press leads to. */
  const open = (row: Dict) => {
    const place = host.placeOf(row, rows.indexOf(row))
    const field = !isOn(mainConfig.isDataView) && coordinateField(mainConfig)
    return field && stateEntry(place, field, 'function') ? place.commit(field, {}) : host.press(row)
  }
  return (
    <RecordMap
      records={rows}
      fields={config}
      config={mainConfig}
      path={dtlConfig?.paramrealpath}
      topic={search}
      onOpen={open}
      style={[widget.bodyStyle, edgeToEdge, fitted && { height: 320 }]}
    />
  )
}
