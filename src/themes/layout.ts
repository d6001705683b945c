import { Platform, StatusBar } from 'react-native'
import { globValue } from '@/core/globValue'
import { BOTTOM_TAB_HEIGHT, getHeight, heightPixel, setHeight } from '@/core/sizes'
import { AppStore } from '@/core/store'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, isOn } from '@/core/values'
import { ground } from './looks'
import type { WidgetTemplate } from './template'
import { ios } from './units'

/** Height of the scrolling part of a screen; nothing where the body takes the height that it needs. */
export const setHomeBodyHeight = (): number | 'auto' | undefined => {
  if (isOn(globValue.layout)) return 'auto'
  globValue.allHeaderHeight ??= 0
  const header: number = globValue.allHeaderHeight
  const config: ScreenConfig = globValue.mainConfig ?? {}
  const statusBar = (StatusBar.currentHeight ?? 0) > 24 ? 20 : 0
  const left = getHeight() - header
  const isList = isOn(config.isDataView)

  if (AppStore.getState().menuReducer.bottomTabShow) {
    const body = left - BOTTOM_TAB_HEIGHT
    if (asList(globValue.workspaceMenus).length > 1) {
      const filters = asList<Dict>(config.Criteria).filter((criterion) => isOn(criterion?.ismandatorycriteria))
      if (filters.length > 1) return body + statusBar - setHeight(8)
      if (isList) return body + statusBar + (ios ? -setHeight(6.5) : setHeight(6))
      return body + statusBar + (ios ? 0 : setHeight(3))
    }
    if (isList && config.Criteria) return body + statusBar + setHeight(2)
    if (config.workFlowBtns) return body + statusBar - heightPixel(ios ? 50 : 10)
    const headerHidden = [config.methodWidget, config.widget].some((widget) => String(widget?.headerShow) === '0')
    return body + statusBar + (headerHidden ? setHeight(7) : 0)
  }

  if (!header) return undefined
  if (isList) return left
  const { headerShow } = config.widget ?? {}
  if (headerShow === '' || String(headerShow) === '0') {
    return left + statusBar + (Platform.OS === 'android' ? setHeight(7) : 0)
  }
  return left + statusBar + setHeight(3)
}

/** How far the full-width parts of a form stand out to the left of its padding. */
export const calcMarginLeft = (config: ScreenConfig | undefined, template?: WidgetTemplate): number => {
  const screen: WidgetTemplate = config?.widget ?? {}
  const own = Number.parseFloat(String(template?.marginLeft))
  return (
    Number(screen.dtlStyle?.marginLeft) ||
    -Number(screen.bodyStyle?.paddingHorizontal ?? 0) ||
    (Number.isNaN(own) ? -Number(template?.bodyStyle?.paddingHorizontal ?? 0) || -20 : own)
  )
}

export const getBackgroundColor = (config: ScreenConfig | undefined): string =>
  isOn(globValue.layout)
    ? ground
    : config?.jsonConfig?.bodyStyle?.backgroundColor || config?.widget?.bodyStyle?.backgroundColor || '#fff'

/** The field stands on the band of its form's template. */
export const isOnBand = (config: ScreenConfig, { position }: FieldMeta): boolean =>
  Number(position) <= Number(config.widget?.bandUntil)
