import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { failureKind } from '@/core/request'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import {
  AppStore,
  loaderStopAction,
  setAggregateData,
  setConfigExpression,
  setHeaderTitleAction,
  setMainData,
  setMenuAction,
} from '@/core/store'
import type { Dict, MenuItem, ScreenConfig, ScreenLoad } from '@/core/types'
import { palette } from '@/core/ui'
import { asList, isBlank } from '@/core/values'
import { forgetMetadata } from '@/session'
import { getWidgetDV, templateNamed } from '@/themes'
import type { Defaults } from './engines'
import { hasChildren, isMenuType, withIndicator } from './items'
import { nextState } from './router'
import { type ScreenPhase, setScreenPhase } from './screenPhase'

const cardList = (item: MenuItem): ScreenLoad => {
  const config: ScreenConfig = {
    // A menu may bring a template of its own; the rest look alike.
    menuCards: isBlank(item.widgetcode) ? 'plain' : 'template',
    widget: isBlank(item.widgetcode) ? templateNamed('CardLinkW2') : getWidgetDV(item.widgetcode!, item),
    ShowColumn: [
      { paramrealpath: 'name', position: '2', isshow: '1' },
      { paramrealpath: 'photoname', position: '1', isshow: '1', datatype: 'file' },
    ],
    jsonConfig: { bodyStyle: { backgroundColor: palette.ground } },
    actionmetadataid: '',
    actionmetatypeid: '',
    isDataView: '1',
    title: item.translatedname || item.name,
  }
  const data = asList<MenuItem>(item.child).map((child) => ({ ...child, selectType: 'menu' }))
  return { config, data, expression: {} }
}

/** Puts what was loaded on the screen. */
const publish = (item: MenuItem, load: ScreenLoad) => {
  AppStore.dispatch(setConfigExpression({ ...load }))
  AppStore.dispatch(setMainData(item.actionmetadataid, load.data))
  AppStore.dispatch(setAggregateData(load.aggregateData))
}
const publishTitle = ({ config }: ScreenLoad) => {
  if (!globValue.headerTitleExpressionSet) AppStore.dispatch(setHeaderTitleAction(config?.title ?? ''))
}

const describe = (item: MenuItem, load: ScreenLoad) => {
  const { actionmetadataid, actionmetatypeid } = item
  Object.assign(load, { actionmetadataid, actionmetatypeid })
  Object.assign(globValue, { actionmetadataid, actionmetatypeid, filterStartDate: null, filterEndDate: null })
  if (load.menus) globValue.menumetadataid = actionmetadataid
}

/**
 * Turns an item into the open screen. `from` "tab": a tab of the screen asks, and gets the screen too; "layoutPage": a
 * section of a page asks, and shows the answer itself. What comes after the user has left is dropped.
 */
export const callData = async (
  given?: MenuItem | null,
  json?: Dict | null,
  from = '',
  criteriaDefault?: Defaults,
  ticket = screenTicket(),
): Promise<ScreenLoad | MenuItem | undefined> => {
  if (!isCurrentTicket(ticket)) return undefined
  const isSection = from === 'layoutPage'
  if (!isSection && from !== 'tab') setScreenPhase('loading')
  /** Every load ends here: no loading sign outlives it. */
  const end = (phase: ScreenPhase) => {
    if (isSection || !isCurrentTicket(ticket)) return
    globValue.runNextScreen = null
    LoaderModal.hide()
    AppStore.dispatch(loaderStopAction())
    // A tab that cannot be loaded leaves the screen as it is.
    if (from !== 'tab' || phase === 'shown') setScreenPhase(phase)
  }
  if (!given) {
    end('nothing')
    return undefined
  }
  const item = withIndicator(given)
  const opensNothing = isBlank(item.actionmetatypeid) || isBlank(item.actionmetadataid) || isMenuType(item)
  if (opensNothing && hasChildren(item)) {
    const cards = cardList(item)
    publish(item, cards)
    publishTitle(cards)
    end('shown')
    return cards
  }
  if (isMenuType(item)) {
    end('nothing')
    return item
  }

  let load: ScreenLoad | '' | undefined
  let failed = false
  try {
    load = await nextState(item, json, from, criteriaDefault)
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
    end(failed ? 'failed' : 'nothing')
    if (load === '') {
      CustomAlert.show({ message: 'Тохиргоо олдсонгүй' })
      globValue.backAction?.()
    }
    return undefined
  }
  describe(item, load)
  if (isSection) return load
  publish(item, load)
  publishTitle(load)
  end('shown')
  if (load.config?.isNormalRelation || from === 'tab') AppStore.dispatch(setMenuAction(globValue.workspaceMenus))
  return from === 'tab' ? load : undefined
}

/** Loads the open screen once more under the title that it has, without a loading sign. */
export const reloadData = async ({ item, json, from, criteriaDefualt }: Dict) => {
  const ticket = screenTicket()
  const load = await nextState(withIndicator(item ?? {}), json, from, criteriaDefualt)
  if (!load || !isCurrentTicket(ticket)) return
  describe(item, load)
  publish(item, load)
}
