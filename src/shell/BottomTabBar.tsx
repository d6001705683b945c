import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Colors, Fonts } from '@/core/config'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { BOTTOM_TAB_HEIGHT } from '@/core/sizes'
import { useSlice } from '@/core/store'
import type { MenuItem } from '@/core/types'
import {
  Icon,
  Press,
  pageWidth,
  palette,
  radius,
  readable,
  shadow,
  space,
  Txt,
  textOn,
  useKeyboardRoom,
  useRoom,
} from '@/core/ui'
import { useHistoryArr } from './history'
import { menuIcon } from './MenuPicture'
import { BOTTOM_MENUS } from './menus'
import { openMenu } from './openMenu'

interface ButtonProps {
  menu: MenuItem
  label: string
  active?: boolean
  /** Its room in the bar. */
  width: number
  onPress: () => void
}

/** What a letter of a label takes at most, as a rule. */
const letter = 7.4

export const BottomTabButton = ({ menu, label, active, width, onPress }: ButtonProps) => {
  const isLong = label.length * letter > width - 2 * space.xs
  const color = active ? readable(Colors.DEFAULT_COLOR) : palette.faint
  return (
    <Press role="tab" aria-selected={!!active} style={[styles.button, styles.tab]} onPress={onPress}>
      <Icon name={menuIcon(menu)} size={21} color={color} style={styles.icon} />
      <View style={isLong && styles.room}>
        <Txt numberOfLines={2} allowFontScaling={false} style={[styles.label, isLong && styles.long, { color }]}>
          {label}
        </Txt>
      </View>
    </Press>
  )
}

/** The raised round button among the others. */
export const BottomQrMenu = ({ menu, label, active, onPress }: ButtonProps) => (
  <View style={styles.button}>
    <Press
      role="tab"
      aria-selected={!!active}
      label={label}
      style={[styles.raised, { backgroundColor: Colors.DEFAULT_COLOR }]}
      onPress={onPress}
    >
      <Icon name={menuIcon(menu)} size={27} color={textOn(Colors.DEFAULT_COLOR)} />
    </Press>
  </View>
)

/** Higher up the button would lie over the one that saves a form. */
const raisedBy = 16
const isSpecial = ({ menutheme }: MenuItem) => menutheme === 'MB_special' || String(menutheme) === '16623422644159'

/** Whether the open level has horizontal menus, and they are shown. */
export const useBottomBar = () => {
  const { bottomTabShow } = useSlice('menuReducer')
  useSlice('configExpressionReducer')
  useHistoryArr()
  const isTyping = useKeyboardRoom()
  return !!bottomTabShow && BOTTOM_MENUS.length > 0 && !isTyping
}

/** The horizontal menus of the open level. */
export const BottomTabBar = () => {
  const width = Math.min(pageWidth, useRoom().width)
  const insets = useSafeAreaInsets()
  if (!useBottomBar()) return null
  const index = globValue.bottomTabActiveIndex
  const active = typeof index === 'number' ? Math.max(0, index) : undefined
  const room = width / Math.min(5, BOTTOM_MENUS.length)
  const hasRaised = BOTTOM_MENUS.some(isSpecial)
  const buttons = BOTTOM_MENUS.map((menu, position) => {
    const Button = isSpecial(menu) ? BottomQrMenu : BottomTabButton
    return (
      <View key={position} testID={`bottom-${position}`} style={{ width: room }}>
        <Button
          menu={menu}
          label={menu.translatedname || menu.name || ''}
          active={position === active}
          width={room}
          onPress={() => openMenu(menu, 'bottom', position)}
        />
      </View>
    )
  })
  return (
    <View role="navigation" aria-label={translate('sections')} style={[styles.bar, { paddingBottom: insets.bottom }]}>
      <View role="tablist">
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={hasRaised && styles.strip}
          contentContainerStyle={[styles.tabs, hasRaised && styles.stripInside]}
        >
          {buttons}
        </ScrollView>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { backgroundColor: palette.card, boxShadow: '0 -2px 10px rgba(31, 41, 51, 0.10)', zIndex: 80 },
  // A scroller cuts off what stands out of it; what lies below its upper edge can still be pressed.
  strip: { marginTop: -raisedBy, pointerEvents: 'box-none' },
  stripInside: { paddingTop: raisedBy, pointerEvents: 'box-none' },
  tabs: { flexGrow: 1, justifyContent: 'center' },
  button: {
    height: BOTTOM_TAB_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
    paddingHorizontal: space.xs,
  },
  // The icons stand in one line, whatever is below them.
  tab: { justifyContent: 'flex-start', paddingTop: (BOTTOM_TAB_HEIGHT - 43) / 2 },
  icon: { lineHeight: 24 },
  label: { fontFamily: Fonts.nunitoBold, fontSize: 12, lineHeight: 15, textAlign: 'center' },
  long: { fontSize: 11, lineHeight: 12 },
  // Two lines begin higher up; one alone stands in line with the others.
  room: { minHeight: 19, marginTop: -2, justifyContent: 'center' },
  raised: {
    width: 60,
    height: 60,
    marginTop: -raisedBy,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    borderWidth: 4,
    borderColor: palette.card,
    ...shadow.raised,
  },
})
