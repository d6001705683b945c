import { useContext } from 'react'
import { isWide, pageWidth, useRoom, wideWidth, windowContext } from '@/core/ui'
import type { WidgetTemplate } from '@/themes'

/** How wide a list, its filters and its sums are, and how many of its rows stand side by side. */
interface ListWidth {
  width: number
  columns: number
}
const Width = windowContext<ListWidth>({ width: pageWidth, columns: 1 })
export const ListWidthProvider = Width.Provider
export const useListWidth = () => useContext(Width)

/** Rows that are only parted by lines would fall apart in columns; cards do not. */
export const areCards = ({ horizontal, subWidget, itemStyle = {} }: WidgetTemplate) =>
  !horizontal && !subWidget && Number(itemStyle.borderRadius) > 0

/** What the window allows a list that can be so many columns wide. Nothing: it keeps to the room around it. */
export const useRoomFor = (columns: number | undefined): ListWidth => {
  const { width } = useRoom()
  const around = useListWidth()
  return columns && isWide(width) ? { width: Math.min(wideWidth, width), columns } : { width: around.width, columns: 1 }
}
