import { memo, useEffect } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { showListBasket } from '@/core/basket'
import { Fonts } from '@/core/config'
import { globFunctions, globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { currentRouteName, pushRoute } from '@/core/navigationRef'
import { basketKey, detailRows, showBasket } from '@/core/rowBasket'
import { checkRowsRelationCrud } from '@/core/save'
import { loginUserInfo } from '@/core/sessionUser'
import { useSlice } from '@/core/store'
import type { Dict, ScreenConfig } from '@/core/types'
import { barInk, Header, Icon, Press, palette, radius, space, Txt, touch } from '@/core/ui'
import { asList, equals, isBlank, isOn } from '@/core/values'
import { codeScanner, onRefreshDataViewData, sessionOf } from '@/dataview'
import { backAction, exitApp } from './back'
import { toggleDrawer } from './drawer'
import { useHistoryArr } from './history'
import { navigateScreen } from './navigate'

interface Props {
  config?: ScreenConfig
  headerTitle?: string
  /** Of the icons and the title. */
  color?: string
  /** Lies over the content. */
  absolute?: boolean
  backactionCustom?: () => void
  /** Brings what is shown anew; a list does so by itself. */
  onRefresh?: () => void
}

const isOff = (flag: unknown) => String(flag) === '0'

const errorRows = {
  list_id: equals(''),
  status: equals('error'),
}

/** What the list's basket is handed to. Users without a right to that only see how much is in it. */
const basketProcess = () =>
  asList<Dict>(globValue.mainConfig?.ProcessDtlBtns).findLast(({ isshowbasket }) => isOn(isshowbasket))

const openBasketProcess = () => {
  const { processmetadataid, metatypeid } = basketProcess() ?? {}
  navigateScreen({ actionmetadataid: processmetadataid, metadataid: processmetadataid, actionmetatypeid: metatypeid })
}

const openFailedRows = () => {
  const item = { actionmetadataid: '17157471474793', actionmetatypeid: ACTION_TYPE_ID.BUSINESS_GLOSSARY }
  navigateScreen(item, undefined, '', errorRows)
}

const openBasketList = (config: ScreenConfig) => {
  // The way back reopens the list as long as this is set.
  config.isbasketItemsOpen = 1
  pushRoute('BasketItems', { config })
}

const Badge = ({ count, color }: { count: number; color: string }) => (
  <View>
    <Icon name="shopping-bag" color={color} />
    <View style={styles.badge}>
      <Txt style={styles.count}>{count}</Txt>
    </View>
  </View>
)

/** The button for rows that are collected or sent apart from the record itself. */
const rowsButton = (config: ScreenConfig, basketCount = 0, color: string) => {
  const hasRows = !isBlank(checkRowsRelationCrud(config))
  const isList = isOn(config.isDataView)
  if (hasRows && isList) {
    const icon = <Icon name="cloud-upload" color={color} />
    return { icon, label: translate('failedRows'), press: openFailedRows }
  }
  const hasBasket = isOn(globValue.mainConfig?.GroupLink?.usebasket) && currentRouteName() !== 'BigMenu'
  if (!hasRows && !hasBasket) return undefined
  const press = hasRows ? () => openBasketList(config) : basketProcess() && openBasketProcess
  const label = `${translate('basket')}: ${basketCount}`
  const show = hasRows ? () => showBasket(detailRows(basketKey(config))) : showListBasket
  return { icon: <Badge count={basketCount} color={color} />, label, press, show }
}

const RightButton = ({
  icon,
  label,
  color,
  press,
}: {
  icon: string
  label: string
  color: string
  press: () => void
}) => (
  <Press label={translate(label)} style={styles.button} onPress={press}>
    <Icon name={icon} color={color} />
  </Press>
)

/** For the menus. One made anew with each drawing would show the next screen's basket again and again while they slide away. */
const noConfig: ScreenConfig = {}

/** The title bar of every screen of metadata. */
export const RenderHeader = memo(({ config = noConfig, headerTitle, color = barInk(), ...rest }: Props) => {
  const { menuChanged } = useSlice('menuReducer')
  const { basketCount } = useSlice('mainReducer')
  const history = useHistoryArr()
  const { widget = {}, methodWidget = {}, isDataView, actionmetatypeid } = config
  const rows = rowsButton(config, basketCount, color)
  useEffect(() => {
    rows?.show?.()
  }, [config])
  if ((isOff(widget.headerShow) || isOff(methodWidget.headerShow)) && !isOn(isDataView)) return null

  const opensDrawer =
    currentRouteName() === 'BigMenu' ||
    actionmetatypeid === ACTION_TYPE_ID.DATASTANDART_PRODUCT ||
    !!menuChanged ||
    !history.length ||
    history.at(-1)?.beforePath === 'menu'

  const right = () => {
    // Phones pull the screen down instead.
    const refresh = Platform.OS === 'web' &&
      (rest.onRefresh || !!sessionOf(config)) && {
        icon: 'redo',
        label: 'refresh',
        press: rest.onRefresh ?? (() => onRefreshDataViewData(config)),
      }
    const isFirst = !!loginUserInfo && !history.length
    const openCriteria = () => globFunctions.DataViewCriteriaAdvanced?.()
    const hasCriteria = !isFirst && !isBlank(config.CriteriaAdvanced)
    const scan = !isFirst && widget.headerRightIcon === 'qrcode' && codeScanner(config)
    const buttons = [
      hasCriteria && {
        icon: widget.headerRightIcon === 'search' ? 'search' : 'filter',
        label: 'filter',
        press: openCriteria,
      },
      scan && { icon: 'qrcode', label: 'scanQRBarCode', press: scan },
      refresh,
      isFirst && { icon: 'sign-out-alt', label: 'exit', press: exitApp },
    ].filter((button) => !!button)
    return buttons.length ? buttons.map((button) => <RightButton key={button.icon} color={color} {...button} />) : null
  }

  return (
    <View style={rest.absolute && styles.over}>
      <Header
        title={headerTitle ?? ''}
        color={color}
        style={widget.headerStyle}
        renderLeft={() => <Icon name={opensDrawer ? 'menu' : 'arrow-left'} color={color} />}
        leftLabel={translate(opensDrawer ? 'menu' : 'back')}
        onPressLeft={rest.backactionCustom ?? (opensDrawer ? toggleDrawer : () => backAction({ byUser: true }))}
        renderRight={right}
        renderRightSecond={rows && (() => rows.icon)}
        onPressRightSecond={rows?.press}
        rightLabel={rows?.label}
      />
    </View>
  )
})

const styles = StyleSheet.create({
  over: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 10 },
  button: { minWidth: touch, height: '100%', alignItems: 'center', justifyContent: 'center', padding: space.s },
  badge: {
    position: 'absolute',
    top: -7,
    right: -9,
    minWidth: 16,
    height: 16,
    alignItems: 'center',
    paddingHorizontal: 3,
    borderRadius: radius.round,
    backgroundColor: palette.card,
  },
  count: { fontFamily: Fonts.nunitoBold, fontSize: 11, lineHeight: 16 },
})
