import { useEffect, useRef } from 'react'
import type { ScreenConfig } from '@/core/types'
import { sessionOf } from '@/dataview'
import type { TabSet } from './tabs'
import { withNewCounts } from './workspace'

/**
 * Shows the numbers that had not come with the tabs. A list that is asked for again, as after a deletion, has changed, and with
 * it what waits behind the tabs.
 */
export const useCounts = (config: ScreenConfig, tabs: TabSet | undefined, show: (tabs: TabSet) => void) => {
  const latest = useRef({ tabs, show })
  latest.current = { tabs, show }
  const counting = tabs?.counting
  useEffect(() => {
    let isShown = true
    void counting?.then(({ menus }) => {
      const { tabs, show } = latest.current
      if (isShown && tabs?.counting === counting) show({ ...tabs!, menus, counting: undefined })
    })
    return () => {
      isShown = false
    }
  }, [counting])
  const shown = useRef<unknown>(undefined)
  useEffect(() => {
    const countAgain = async () => {
      const { tabs } = latest.current
      if (!tabs?.menus?.some(({ countmetadataid }) => countmetadataid)) return
      const next = await withNewCounts(tabs)
      if (latest.current.tabs === tabs) latest.current.show(next)
    }
    const { metadataid } = config
    // The same form for the next record: one has been saved.
    if (metadataid && metadataid === shown.current) void countAgain()
    shown.current = metadataid
    const session = sessionOf(config)
    if (!session) return undefined
    const filters = () => JSON.stringify(session.config.CriteriaJson)
    let before = session.state
    let answered = filters()
    return session.subscribe(() => {
      const { loading } = session.state
      const isThere = !!before.loading && before.loading !== 'next' && !loading
      before = session.state
      if (!isThere) return
      // Whoever looks for other rows has changed nothing.
      const isRefreshed = answered === filters()
      answered = filters()
      if (isRefreshed) void countAgain()
    })
  }, [config])
}
