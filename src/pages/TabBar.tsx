import { Fragment } from 'react'
import { ScrollView, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { Choice } from '@/controls/input'
import { Colors, Fonts } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { setWidth } from '@/core/sizes'
import type { ScreenConfig } from '@/core/types'
import { barInk, Gradient, Icon, OnItsOwn, palette, radius, space, Txt, touch, useInSight } from '@/core/ui'
import { checkTypeAndTranslate, isEmpty, isOn } from '@/core/values'
import type { TabItem, TabSet } from './tabs'

interface TabProps {
  tab: TabItem
  active: boolean
  /** Its share of the bar; a longer title takes more. */
  minWidth?: ViewStyle['minWidth']
  /** Colours of the band that the bar lies on. */
  onBand?: { box: ViewStyle; text: TextStyle }
  onPress: () => void
}

export const Tab = ({ tab, active, minWidth, onBand, onPress }: TabProps) => {
  const { width, ...box } = (active ? tab.activeContainerStyle : tab.inActiveContainerStyle) as ViewStyle
  const text: StyleProp<TextStyle> = [active ? tab.activeTextStyle : tab.inActiveTextStyle, onBand?.text]
  const title = String(checkTypeAndTranslate(tab.translatedname || tab.name || '', translate))
  // The band shows through the box: its colours are right there.
  const Within = onBand && !active ? OnItsOwn : Fragment
  const underline = active && !box.borderBottomColor && { borderBottomColor: Colors.DEFAULT_COLOR }
  return (
    <Choice
      role="tab"
      on={active}
      style={[box, styles.tab, { minWidth: minWidth ?? width }, underline, onBand?.box]}
      onPress={onPress}
    >
      <Within>
        <Txt allowFontScaling={false} numberOfLines={1} style={[text, styles.title]}>
          {title}
        </Txt>
        {isEmpty(tab.iconname) ? null : <Icon name={tab.iconname} size={14} style={text} />}
        <Count tab={tab} style={text} />
      </Within>
    </Choice>
  )
}

/** How much waits behind the tab; nothing to do needs no number. */
const Count = ({ tab: { count }, style }: { tab: TabItem; style: StyleProp<TextStyle> }) => {
  if (!(Number(count) > 0)) return null
  const { color } = StyleSheet.flatten(style) ?? {}
  return (
    <View style={[styles.badge, { borderColor: color }]}>
      <Txt allowFontScaling={false} style={[styles.count, { color }]}>
        {Number(count) > 99 ? '99+' : String(count)}
      </Txt>
    </View>
  )
}

const isPill = (box: TabItem['inActiveContainerStyle']) => Number(box?.borderRadius) >= 20

/** By their number, unless the bar's look says otherwise. What is wide enough for two must not push a third out of sight. */
const tabWidth = ({ menus }: TabSet, { width, customWidth, inActiveContainerStyle }: TabItem) => {
  if (width === 'auto') return undefined
  // What a tab leaves free around itself belongs to its share.
  const {
    marginHorizontal = 0,
    marginLeft = marginHorizontal,
    marginRight = marginHorizontal,
  } = (inActiveContainerStyle ?? {}) as ViewStyle
  // Two pills leave the edges of the screen free.
  const half = isPill(inActiveContainerStyle) ? 46 : 50
  const share = setWidth(menus.length === 2 ? half : menus.length === 3 ? 29 : 22)
  const free = share - (Number(marginLeft) || 0) - (Number(marginRight) || 0)
  return isOn(customWidth) ? Math.min(free, Number(inActiveContainerStyle?.width) || free) : free
}

const bandColours = ({ menuWidget }: TabSet, active: boolean): TabProps['onBand'] => {
  const ink = barInk()
  const { gradientActiveTextColor = ink, gradientInActiveTextColor = ink === palette.card ? '#e1e1e1' : palette.soft } =
    menuWidget
  return active
    ? { box: { borderBottomColor: gradientActiveTextColor }, text: { color: gradientActiveTextColor } }
    : {
        box: { backgroundColor: menuWidget.gradientActiveBackgroundColor ?? 'transparent' },
        text: { color: gradientInActiveTextColor },
      }
}

interface Props {
  tabs?: TabSet
  active: number
  mainConfig?: ScreenConfig
  onPress: (tab: TabItem, index: number) => void
}

/** The tabs of a workspace, of a page or of a checklist. One alone needs no bar. */
export const WorkspaceTabBar = ({ tabs, active, mainConfig, onPress }: Props) => {
  useLanguage()
  const { strip, entry } = useInSight(active)
  const menus = tabs?.menus ?? []
  if (!tabs || menus.length < 2) return null
  const { menuWidget } = tabs
  const isOnBand = isOn(menus[0].isGradient ?? mainConfig?.widget?.headerGradient)
  const {
    alignItems = 'center',
    justifyContent = 'center',
    width,
    height,
    ...row
  } = (menuWidget.mainContainerStyle ?? {}) as ViewStyle
  // On a ground of its own a bar keeps the colours that were chosen for it.
  const takesBandColours = isOnBand && !row.backgroundColor
  // A bar that rides up over the header has half of its height on the band, and leaves the header's title free.
  const isRiding = Number(menuWidget.mainViewStyle?.marginTop) < 0
  const isPills = isPill(menus[0].inActiveContainerStyle) && !row.paddingVertical
  const bar = (
    <View style={[isPills && !isRiding && styles.pills, !isRiding && (menuWidget.mainViewStyle as ViewStyle)]}>
      {isRiding ? <Gradient style={styles.upperHalf} /> : null}
      <ScrollView
        {...strip}
        bounces={false}
        role="tablist"
        style={[styles.strip, row, { minHeight: height, maxWidth: width }]}
        contentContainerStyle={[styles.row, { alignItems, justifyContent, minWidth: width ?? '100%' }]}
      >
        {menus.map((tab, index) => (
          <View key={`${tab.metadataid ?? ''} ${index}`} {...entry(index)}>
            <Tab
              tab={tab}
              active={index === active}
              minWidth={tabWidth(tabs, tab)}
              onBand={takesBandColours ? bandColours(tabs, index === active) : undefined}
              onPress={() => onPress(tab, index)}
            />
          </View>
        ))}
      </ScrollView>
    </View>
  )
  return isOnBand ? <Gradient>{bar}</Gradient> : bar
}

const styles = StyleSheet.create({
  pills: { paddingVertical: space.s },
  upperHalf: { position: 'absolute', top: 0, left: 0, right: 0, height: '50%' },
  strip: { flexGrow: 0 },
  row: { flexGrow: 1 },
  tab: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.s,
  },
  title: { textAlign: 'center', flexShrink: 1 },
  badge: { minWidth: 20, alignItems: 'center', paddingHorizontal: 5, borderWidth: 1, borderRadius: radius.round },
  count: { fontFamily: Fonts.nunitoBold, fontSize: 11, lineHeight: 16 },
})
