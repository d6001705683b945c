import { useState } from 'react'
import { askFirst, unlocked } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { AppStore, setMenuAction, updateFloatButton, useSlice } from '@/core/store'
import type { ScreenConfig, ScreenLoad } from '@/core/types'
import { stopInterval } from '@/core/values'
import { sessionOf } from '@/dataview'
import { isHalfFilled } from '@/forms'
import { WorkspaceTabBar } from './TabBar'
import type { TabItem, TabSet } from './tabs'
import { useCounts } from './useCounts'

interface Props {
  mainConfig: ScreenConfig
  /** Shows the tab as the open screen; nothing when it could not be loaded. */
  open: (tab: TabItem) => Promise<ScreenLoad | undefined>
}

/** The tabs of the open workspace, below the header. */
export const WorkspaceTabs = ({ mainConfig, open }: Props) => {
  const { workspaceMenus } = useSlice('workspaceTitleReducer')
  const [pressed, setPressed] = useState<number>()
  const active = pressed ?? Number(globValue.wsActiveTab ?? 0)
  useCounts(mainConfig, workspaceMenus as TabSet, (tabs) => void AppStore.dispatch(setMenuAction(tabs)))
  const press = (tab: TabItem, index: number) => {
    AppStore.dispatch(updateFloatButton(index))
    if (index === active && !mainConfig.isFailedTab) return
    const { base } = workspaceMenus as TabSet
    if (index === base) return void navigator.back({ byUser: true })
    if (active === base) return navigator.open(tab)
    const turn = async () => {
      setPressed(index)
      stopInterval()
      const opening = open(tab)
      const ticket = screenTicket()
      const load = await opening
      // A workspace in a tab has brought tabs of its own.
      if (load) globValue.wsActiveTab = (load.menus as TabSet | undefined)?.active ?? index
      // The screen that stays has been taken for one that is left: what it was still loading is asked for again.
      else if (isCurrentTicket(ticket)) {
        sessionOf(mainConfig)?.resume()
        void mainConfig.openPage?.open()
      }
      // One pressed meanwhile has the say.
      setPressed((now) => (now === index ? undefined : now))
    }
    unlocked(tab, () => askFirst(isHalfFilled() ? 'leaveUnsaved' : undefined, turn))
  }
  return <WorkspaceTabBar tabs={workspaceMenus as TabSet} active={active} mainConfig={mainConfig} onPress={press} />
}
