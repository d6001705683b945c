import { type StyleProp, StyleSheet, type TextStyle, useWindowDimensions, View } from 'react-native'
import { Fonts } from '@/core/config'
import type { MenuItem } from '@/core/types'
import { EmptyState, Icon, KeptScroll, Press, palette, radius, shadow, space, Txt } from '@/core/ui'
import { asList } from '@/core/values'
import type { BodyProps } from './engines'
import { isLocked } from './items'
import { MenuPicture } from './MenuPicture'
import { child_Menus, openMenu } from './openMenu'

interface GridProps {
  fields: MenuItem[]
  onPress: (menu: MenuItem) => void
}

/** So many equal columns of at least this width, and what is left of the row. */
const columnsOf = (width: number, least: number, most: number) =>
  Math.max(2, Math.min(most, Math.floor((width - 2 * space.l + space.m) / (least + space.m))))

const Lock = ({ menu }: { menu: MenuItem }) =>
  isLocked(menu) ? <Icon name="lock" size={12} color={palette.faint} style={styles.lock} /> : null

/** Menus as tiles, an icon over the name. */
export const MenuGrid = ({ fields, onPress }: GridProps) => {
  const { width } = useWindowDimensions()
  const columns = columnsOf(width, width < 600 ? 96 : 116, 7)
  return (
    <KeptScroll contentContainerStyle={styles.grid}>
      {fields.map((menu, index) => (
        <View key={menu.metadataid ?? index} style={[styles.cell, { width: `${100 / columns}%` }]}>
          <Press testID={`row-${index}`} style={styles.tile} onPress={() => onPress(menu)}>
            <MenuPicture menu={menu} />
            <Txt numberOfLines={2} style={[styles.caption, menu.textStyle as StyleProp<TextStyle>]}>
              {menu.name}
            </Txt>
            <Lock menu={menu} />
          </Press>
        </View>
      ))}
    </KeptScroll>
  )
}

export const renderMenu = (menus: MenuItem[]) => <MenuGrid fields={menus} onPress={child_Menus} />

/** The children of a menu, as wide cards. */
export const MenuCards = ({ value }: BodyProps) => {
  const { width } = useWindowDimensions()
  const columns = columnsOf(width, 150, 4)
  const menus = asList<MenuItem>(value)
  if (!menus.length) return <EmptyState />
  return (
    <KeptScroll contentContainerStyle={styles.grid}>
      {menus.map((menu, index) => (
        <View key={menu.metadataid ?? index} style={[styles.cell, { width: `${100 / columns}%` }]}>
          <Press testID={`row-${index}`} style={styles.card} onPress={() => openMenu(menu)}>
            <MenuPicture menu={menu} size={44} />
            <Txt numberOfLines={2} style={styles.name}>
              {menu.name}
            </Txt>
            <Lock menu={menu} />
          </Press>
        </View>
      ))}
    </KeptScroll>
  )
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', padding: space.l - space.m / 2, paddingBottom: space.xxl },
  cell: { padding: space.m / 2 },
  tile: {
    flex: 1,
    minHeight: 124,
    alignItems: 'center',
    gap: space.s,
    paddingTop: space.l,
    paddingBottom: space.s,
    paddingHorizontal: space.xs,
    borderRadius: radius.l,
    backgroundColor: palette.card,
    ...shadow.card,
  },
  caption: { fontFamily: Fonts.nunitoMedium, fontSize: 13, lineHeight: 17, textAlign: 'center' },
  card: {
    flex: 1,
    minHeight: 112,
    gap: space.m,
    padding: space.m,
    borderRadius: radius.l,
    backgroundColor: palette.card,
    ...shadow.card,
  },
  name: { fontFamily: Fonts.nunitoBold, fontSize: 14, lineHeight: 18 },
  lock: { position: 'absolute', top: space.s, right: space.s },
})
