import { useMemo, useState } from 'react'
import type { Dict } from '@/core/types'
import { plainText } from '@/core/values'
import type { ListProps } from './host'
import { ActionMenu } from './RowActions'
import { type SharedByRows, sharedByRows } from './sharedByRows'

const nothing = () => {}
const unswiped: Pick<SharedByRows, 'closeSwipe' | 'touch'> = { closeSwipe: nothing, touch: nothing }

/** What the rows of a list share, and the menu of their actions, to be drawn beside them. */
export const useListRows = (list: Omit<ListProps, 'rows'>, swipe = unswiped, areTiles = false) => {
  const { mainConfig, config, widget, host, expression, dtlConfig } = list
  const [menuRow, openMenu] = useState<Dict>()
  const shared = useMemo(
    () => sharedByRows({ mainConfig, config, widget, host, expression, dtlConfig, ...swipe, openMenu }, areTiles),
    [mainConfig, config, widget, host, expression, dtlConfig],
  )
  if (!menuRow) return { shared, menu: null }
  const name = plainText(host.placeOf(menuRow, 0).rowName?.() ?? '').trim()
  const menu = <ActionMenu name={name} actions={host.actions} row={menuRow} onDone={() => openMenu(undefined)} />
  return { shared, menu }
}
