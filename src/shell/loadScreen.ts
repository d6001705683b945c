import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { globFunctions, globValue, setValues } from '@/core/globValue'
import { replaceRoute } from '@/core/navigationRef'
import { setOpening } from '@/core/opening'
import { failureKind } from '@/core/request'
import { type Loaded, loadScreen, type ScreenOpening } from '@/core/screens'
import { isCurrentTicket, newScreenTicket, screenTicket } from '@/core/screenTicket'
import {
  AppStore,
  loaderStopAction,
  setAggregateData,
  setConfigExpression,
  setHeaderTitleAction,
  setMainData,
  setMenuAction,
  updateFloatButton,
} from '@/core/store'
import type { Dict, MenuItem, ScreenLoad } from '@/core/types'
import { isBlank } from '@/core/values'
import { forgetMetadata } from '@/session'
import { historyArr } from './history'
import { isPage } from './items'
import { endView } from './navigate'
import { type ScreenPhase, screenPhase, setScreenPhase } from './screenPhase'

/** Makes what was loaded the open screen, under the title that it has. */
const publish = (load: ScreenLoad) => {
  const { actionmetadataid, actionmetatypeid } = load
  // Menus that are shown as cards belong to no record.
  if (!load.config.menuCards) {
    setValues({ actionmetadataid, actionmetatypeid, filterStartDate: null, filterEndDate: null })
  }
  if (load.menus) {
    const { active, wsConfig } = load.menus
    setValues({ menumetadataid: actionmetadataid, wsActiveTab: active, wsConfig })
    AppStore.dispatch(setMenuAction(load.menus))
  }
  // A page in a tab: the lists on it are as those on any page.
  if (load.config.openPage) setValues({ layout: 1, pageMetadataid: undefined })
  else globValue.layout = null
  AppStore.dispatch(setConfigExpression({ ...load }))
  AppStore.dispatch(setMainData(actionmetadataid, load.data))
  AppStore.dispatch(setAggregateData(load.aggregateData))
}

/**
 * Turns an item into the open screen. `from` "tab": a tab of the open screen asks, and gets the screen too; of several
 * pressed in a row the last one counts. What comes after the user has left is dropped.
 */
export const callData = async (
  item?: MenuItem | null,
  json?: Dict | null,
  from = '',
  criteriaDefault?: ScreenOpening['criteriaDefault'],
  ticket = from === 'tab' ? newScreenTicket() : screenTicket(),
): Promise<ScreenLoad | undefined> => {
  if (!isCurrentTicket(ticket)) return undefined
  const isTab = from === 'tab'
  if (!isTab) setScreenPhase('loading')
  /** Every load ends here: no loading sign outlives it. */
  const end = (phase: ScreenPhase) => {
    setOpening(false)
    LoaderModal.hide()
    AppStore.dispatch(loaderStopAction())
    // A tab that cannot be loaded leaves the screen as it is, if there is one: its form can come back by itself.
    if (!isTab || phase === 'shown' || screenPhase() === 'loading') setScreenPhase(phase)
  }
  if (!item) {
    end('nothing')
    return undefined
  }
  // In a tab it is loaded like any other content.
  if (isPage(item) && !isTab) {
    end('nothing')
    replaceRoute('BigMenu', { page: item })
    return undefined
  }

  globValue.processSelectedTab = -1
  const { selectDataViewItemValue: pressedRow } = globValue
  // Scripts of a tab are about the row that has led to all of them, if one has, not about one pressed in the last tab.
  if (isTab && !isBlank(json)) globValue.selectDataViewItemValue = historyArr.at(-1)?.selectDataViewItemValue
  let load: Loaded
  let failed = false
  try {
    load = await loadScreen({ item, json: json ?? {}, from, criteriaDefault })
  } catch (error) {
    failed = true
    // The user has been told of what the request layer could not do; anything else is a fault of ours or of the metadata.
    if (!failureKind(error)) {
      console.error(error)
      forgetMetadata(item)
    }
  }
  // A load expression may have sent the user back.
  if (!isCurrentTicket(ticket)) return undefined
  if (!load || load.config?.backExpression) {
    if (isTab) globValue.selectDataViewItemValue = pressedRow
    end(failed ? 'failed' : 'nothing')
    if (load === '') {
      CustomAlert.show({ message: 'noSettings' })
      if (!isTab) globValue.backAction?.()
    }
    return undefined
  }
  // Menus have no button for new rows, and a script of the screen before can have put it away.
  AppStore.dispatch(updateFloatButton(-1))
  if (isTab) {
    // However far down the user was in the last tab: this one begins at its top, also where both share a scroller.
    globValue.listScrollPositionHome = 0
    globFunctions.SetListScrollPositionHome?.(0)
    // A script of the last one may have given the screen a title.
    globValue.headerTitleExpressionSet = null
    // Nor is the time that this one is looked at that of the last one.
    endView()
    setValues({ writeLog: null, viewTimeLogStartTime: null })
  }
  publish(load)
  if (!globValue.headerTitleExpressionSet) AppStore.dispatch(setHeaderTitleAction(load.config?.title ?? ''))
  end('shown')
  if (load.config?.isNormalRelation || isTab) AppStore.dispatch(setMenuAction(globValue.workspaceMenus))
  return isTab ? load : undefined
}

/** Loads the open screen once more under the title that it has, without a loading sign. */
export const reloadData = async ({ item, json, from, criteriaDefualt }: Dict) => {
  const ticket = screenTicket()
  const load = await loadScreen({ item: item ?? {}, json, from, criteriaDefault: criteriaDefualt })
  if (load && isCurrentTicket(ticket)) publish(load)
}
