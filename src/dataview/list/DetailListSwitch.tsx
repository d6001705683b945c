import type { ComponentType } from 'react'
import { translate } from '@/core/language'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { isOn } from '@/core/values'
import type { WidgetTemplate } from '@/themes'
import { CarouselList } from './CarouselList'
import { GridList } from './GridList'
import type { ListProps } from './host'
import { MapList } from './MapList'

type ListKind = 'slider' | 'calendar' | 'carousel' | 'grid' | 'map' | 'chart' | 'timeTable' | 'busSeat'

/** Lists that are more than rows one below the other. Rooms above add theirs. */
const kinds: Partial<Record<ListKind, ComponentType<ListProps>>> = {
  carousel: CarouselList,
  grid: GridList,
  map: MapList,
}
export const registerListKinds = (more: typeof kinds) => Object.assign(kinds, more)

/** A calendar shows all rows at once, and stands there also without any: another month may have some. */
export const isCalendarKind = (Kind: ComponentType<ListProps>) => Kind === kinds.calendar || Kind === kinds.timeTable

/** Its hours stand in the place of whatever there is to say about no rows. */
export const isTimeTable = (Kind: ComponentType<ListProps> | undefined) => !!Kind && Kind === kinds.timeTable

/** Calendars, maps and plans of seats ask for the next rows themselves until they have them all. */
export const comesWhole = (Kind: ComponentType<ListProps> | undefined) =>
  !!Kind && (isCalendarKind(Kind) || Kind === kinds.map || Kind === kinds.busSeat)

/** What draws a list in place of plain rows, if anything does. */
export const listKind = (config: ScreenConfig, widget: WidgetTemplate): ComponentType<ListProps> | undefined => {
  if (isOn(config.widget?.isDtlsDtlSlide)) return kinds.slider
  if (config.widget?.type === 'calendar' || config.isCalendar) return kinds.calendar
  const type = config.jsonConfig?.config?.listType ?? widget.type
  // A group of a form has no days to show its rows by, a list nothing that says what the parts of a ring mean.
  if (type === 'calendar' || (type === 'chart' && isOn(config.isDataView))) return undefined
  return Object.hasOwn(kinds, type ?? '') ? kinds[type as ListKind] : undefined
}

/** The least and the greatest number of rows that a template draws; fillers make up for missing ones. */
export const countedRows = (
  rows: Dict[],
  { minDataCount, maxDataCount }: WidgetTemplate,
  config: ScreenConfig,
): Dict[] => {
  if (maxDataCount && rows.length > maxDataCount) return rows.slice(0, maxDataCount)
  if (!minDataCount || rows.length >= minDataCount || !Array.isArray(config.ShowColumn)) return rows
  const filler: Dict = { fillEmptyData: '1' }
  for (const { paramrealpath, datatype } of config.ShowColumn as FieldMeta[]) {
    if (paramrealpath) filler[paramrealpath] = datatype === 'file' ? '' : translate('noData')
  }
  return [...rows, ...Array(minDataCount - rows.length).fill(filler)]
}
