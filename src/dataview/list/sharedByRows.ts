import type { ViewStyle } from 'react-native'
import { RenderText } from '@/controls/display'
import type { Dict } from '@/core/types'
import { space, touch } from '@/core/ui'
import type { WidgetTemplate } from '@/themes'
import type { DataViewConfig } from '../types'
import { besideMenu, listColumns } from './columns'
import type { ListProps } from './host'
import { type RowPlan, rowPlan } from './rowPlan'

type Given = Omit<ListProps, 'rows'> & {
  closeSwipe: () => void
  openMenu: (row: Dict) => void
  /** Tells which row the finger is on, by its id; swiping moves that one. */
  touch: (id: string) => void
}

/** What the rows of a list have in common. It stays the same record for as long as nothing of it changes. */
export interface SharedByRows extends Given {
  plan: RowPlan
  /** Where the way to a row's actions stands, over the right edge of its card. */
  menuPlace: ViewStyle
  /** These rows stand below that of which they are children. */
  areChildren?: boolean
  /** Rows are cards side by side: the way to their actions lies in the corner of each. */
  areTiles?: boolean
}

/** How high a badge in the corner of the card is. */
const badgeHeight = ({ top }: RowPlan): number => {
  const { alignSelf, maxHeight, height = maxHeight } = top.length === 1 ? (top[0].column.containerStyle ?? {}) : {}
  return alignSelf === 'flex-end' ? Number(height) || 0 : 0
}

/** In the middle of the card, below its badge, and as far from its edge as its texts are. */
const menuPlaceOf = ({ itemStyle = {} }: WidgetTemplate, plan: RowPlan): ViewStyle => {
  const { margin = 0, marginVertical = margin, marginTop = marginVertical, marginBottom = marginVertical } = itemStyle
  const { padding = 0, paddingHorizontal = padding, paddingRight = paddingHorizontal } = itemStyle
  return {
    top: marginTop,
    bottom: marginBottom,
    paddingTop: badgeHeight(plan),
    paddingRight: Math.max(space.xs, Number(paddingRight) || 0),
  } as ViewStyle
}

const withRoom = (plan: RowPlan, edge: 'marginTop' | 'paddingRight', room: number): RowPlan => {
  const [first, ...others] = plan.lines
  if (!first.isPlain) return { ...plan, lines: [{ ...first, box: { ...first.box, [edge]: room } }, ...others] }
  const [{ column, ...cell }] = first.cells
  const { containerStyle: box = {} } = column
  const given = edge === 'marginTop' ? (box.marginVertical ?? box.margin) : (box.paddingHorizontal ?? box.padding)
  const own = (Number(box[edge] ?? given) || 0) + room
  const roomier = { ...column, containerStyle: { maxWidth: '100%', ...box, [edge]: own } }
  const title = plan.title === column ? roomier : plan.title
  return { ...plan, title, lines: [{ ...first, cells: [{ ...cell, column: roomier }] }, ...others] }
}

/** In a card beside others the way to its actions lies in one corner, its tick in the other: on a picture, but on no text. */
const besideCorners = (plan: RowPlan, hasMenu: boolean, hasTick: boolean): RowPlan => {
  const isText = (at: number) => !plan.top.length && plan.lines[0]?.cells.at(at)?.Control === RenderText
  const ended = hasMenu && isText(-1) ? withRoom(plan, 'paddingRight', space.l) : plan
  return hasTick && isText(0) && !plan.left.length ? withRoom(ended, 'marginTop', space.xl) : ended
}

export const sharedByRows = (given: Given, areTiles = false): SharedByRows => {
  const { widget, mainConfig, host } = given
  const all = listColumns(widget, given.config, mainConfig)
  const config = host.actions.length && !areTiles ? besideMenu(all) : all
  const whole = rowPlan(config, mainConfig)
  const isTicked = (areTiles || !!widget.horizontal) && !!host.tick
  const plan = besideCorners(whole, areTiles && host.actions.length > 0, isTicked)
  const menuPlace = areTiles ? { height: touch, alignItems: 'center' as const } : menuPlaceOf(widget, plan)
  return { ...given, config, plan, menuPlace, areTiles }
}

/** The same for the children of these rows: in the look that the list has for them, or in their parents'. */
export const sharedByChildren = (parents: SharedByRows): SharedByRows => {
  const { subConfig } = parents.mainConfig as Partial<DataViewConfig>
  if (!subConfig) return { ...parents, areChildren: true }
  const widget = { ...subConfig.widget, subWidget: parents.widget.subWidget }
  const shared = sharedByRows({ ...parents, mainConfig: subConfig, config: subConfig.ShowColumn, widget })
  return { ...shared, areChildren: true }
}
