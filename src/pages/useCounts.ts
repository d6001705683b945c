import { useEffect, useRef } from 'react'
import type { ScreenConfig } from '@/core/types'
import { sessionOf } from '@/dataview'
import type { TabSet } from './tabs'
import { withNewCounts } from './workspace'

/** A list that is asked for again has changed, and with it what waits behind the tabs. */
export const useCounts = (config: ScreenConfig, tabs: TabSet | undefined, show: (tabs: TabSet) => void) => {
  const latest = useRef({ tabs, show })
  latest.current = { tabs, show }
  const session = sessionOf(config)
  useEffect(() => {
    let before = session?.state.loading
    return session?.subscribe(async () => {
      const { loading } = session.state
      const isRefreshed = before === 'again' && !loading
      before = loading
      const { tabs } = latest.current
      if (!isRefreshed || !tabs?.menus?.some(({ countmetadataid }) => countmetadataid)) return
      const next = await withNewCounts(tabs)
      if (latest.current.tabs === tabs) latest.current.show(next)
    })
  }, [session])
}
