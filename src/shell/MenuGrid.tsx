import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { Fonts } from '@/core/config'
import { isLocked } from '@/core/dialogs'
import type { BodyProps } from '@/core/screens'
import type { MenuItem } from '@/core/types'
import {
  EmptyState,
  gutter,
  Icon,
  isWide,
  KeptScroll,
  Press,
  pageWidth,
  palette,
  radius,
  space,
  Txt,
  useRoom,
  wideWidth,
} from '@/core/ui'
import { asList } from '@/core/values'
import { MenuPicture } from './MenuPicture'
import { child_Menus, openMenu } from './openMenu'

interface GridProps {
  fields: MenuItem[]
  onPress: (menu: MenuItem) => void
}

const Lock = ({ menu }: { menu: MenuItem }) =>
  isLocked(menu) ? <Icon name="lock" size={12} color={palette.faint} style={styles.lock} /> : null

interface CellsProps extends GridProps {
  /** What a cell needs; the room that is left is shared out. */
  width: number
  most: number
  style: ViewStyle
  draw: (menu: MenuItem) => ReactNode
  /** Stands among other things, which scroll together. */
  fitted?: boolean
}

const Cells = ({ fields, onPress, width, most, style, draw, fitted }: CellsProps) => {
  const window = useRoom().width
  const maxWidth = isWide(window) && !fitted ? wideWidth : pageWidth
  const room = Math.min(maxWidth, window) - 2 * gutter + space.m
  const columns = Math.max(2, Math.min(most, Math.floor(room / (width + space.m))))
  const cells = fields.map((menu, index) => (
    <View key={menu.metadataid ?? index} style={[styles.cell, { width: `${100 / columns}%` }]}>
      <Press testID={`row-${index}`} style={[styles.face, style]} onPress={() => onPress(menu)}>
        {draw(menu)}
        <Lock menu={menu} />
      </Press>
    </View>
  ))
  if (fitted) return <View style={[styles.grid, styles.fitted]}>{cells}</View>
  return <KeptScroll contentContainerStyle={[styles.grid, { maxWidth }]}>{cells}</KeptScroll>
}

/** Menus as tiles, an icon over the name. */
export const MenuGrid = (props: GridProps) => (
  <Cells
    {...props}
    width={useRoom().width < 600 ? 96 : 116}
    most={7}
    style={styles.tile}
    draw={(menu) => (
      <>
        <MenuPicture menu={menu} />
        <Txt allowFontScaling={false} style={[styles.caption, menu.textStyle as StyleProp<TextStyle>]}>
          {menu.name}
        </Txt>
      </>
    )}
  />
)

export const renderMenu = (menus: MenuItem[]) => <MenuGrid fields={menus} onPress={child_Menus} />

/** The children of a menu, as wide cards. */
export const MenuCards = ({ value, height }: BodyProps) => {
  const menus = asList<MenuItem>(value)
  if (!menus.length) return <EmptyState />
  return (
    <Cells
      fields={menus}
      onPress={openMenu}
      width={150}
      most={4}
      fitted={height === 'auto'}
      style={styles.card}
      draw={(menu) => (
        <>
          <MenuPicture menu={menu} size={44} />
          <Txt style={styles.name}>{menu.name}</Txt>
        </>
      )}
    />
  )
}

const styles = StyleSheet.create({
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    width: '100%',
    alignSelf: 'center',
    padding: gutter - space.m / 2,
    paddingBottom: space.xxl,
  },
  fitted: { paddingVertical: 0 },
  cell: { padding: space.m / 2 },
  face: { flex: 1, borderRadius: radius.m, backgroundColor: palette.card },
  tile: {
    minHeight: 124,
    alignItems: 'center',
    gap: space.s,
    paddingTop: space.l,
    paddingBottom: space.s,
    paddingHorizontal: space.xs,
  },
  caption: { fontFamily: Fonts.nunitoMedium, fontSize: 13, lineHeight: 17, textAlign: 'center' },
  card: { minHeight: 112, gap: space.m, padding: space.m },
  name: { fontFamily: Fonts.nunitoBold, fontSize: 14, lineHeight: 18 },
  lock: { position: 'absolute', top: space.s, right: space.s },
})
