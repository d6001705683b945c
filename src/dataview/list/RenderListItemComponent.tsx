import { LinearGradient } from 'expo-linear-gradient'
import { memo, type ReactNode, useMemo, useState } from 'react'
import { ImageBackground, ScrollView, StyleSheet, View, type ViewStyle } from 'react-native'
import { PlaceContext } from '@/controls/field'
import { getImageUrl } from '@/core/files'
import { translate } from '@/core/language'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { Icon, Press, palette, pictures, touch } from '@/core/ui'
import { isBlank } from '@/core/values'
import { checkIsShow } from '@/expressions'
import type { WidgetTemplate } from '@/themes'
import type { ListHost } from './host'
import { cardLook, type RowPlace, rowColour } from './rowLook'
import { type Cell, type RowPlan, rowPlan } from './rowPlan'

interface Props {
  mainConfig: ScreenConfig
  widget: WidgetTemplate
  /** The list's columns, merged with the template, and where they stand. */
  itemConfig: FieldMeta[]
  plan: RowPlan
  value: Dict
  index: number
  place: RowPlace
  host: ListHost
  expression?: ExpressionState
  /** A child below its parent's row. */
  nested?: boolean
  /** How far the row is moved aside. */
  offset?: number
}

const lastPart = (path: unknown) =>
  String(path ?? '')
    .split('.')
    .pop()!
    .toLowerCase()

const draw = ({ column, Control }: Cell, key: number) => <Control key={key} item={column} />
const drawBoxed = (cell: Cell, key: number) => (
  <View key={key} style={cell.box}>
    {draw(cell, 0)}
  </View>
)
/** A cell alone needs no box unless it has a width of its own. */
const drawSideBySide = (cells: Cell[]) =>
  cells.length === 1 && cells[0].column.itemWidth === undefined ? draw(cells[0], 0) : cells.map(drawBoxed)

/** Rows of a masonry have two heights; which one goes by the row's number. */
const tallRows = [0, 3, 4, 7, 8]

const Background = ({
  column,
  row,
  index,
  gradient,
  children,
}: {
  column: FieldMeta
  row: Dict
  index: number
  gradient: boolean
  children: ReactNode
}) => {
  const { style, randomHeight, gradientColors, gradientStart, gradientEnd } = column
  const found = getImageUrl(row[lastPart(column.paramrealpath)] || column.defaultdata)
  const source = !found ? pictures['unnamed.png'] : typeof found === 'object' ? found.data : { uri: found }
  const height = randomHeight && (tallRows.includes(index) ? randomHeight.evenItemHeight : randomHeight.oddItemHeight)
  return (
    <ImageBackground
      source={source}
      style={[style, height !== undefined && { height }]}
      imageStyle={{ borderRadius: style?.borderRadius ?? 0 }}
    >
      {gradient ? (
        <LinearGradient
          colors={gradientColors ?? ['transparent', 'rgba(0,0,0,0.8)']}
          start={gradientStart}
          end={gradientEnd}
          style={[StyleSheet.absoluteFill, { borderRadius: style?.borderRadius ?? 0 }]}
        />
      ) : null}
      {children}
    </ImageBackground>
  )
}

const bottomArea = (cells: Cell[], widget: WidgetTemplate) => {
  const { bottomItemsDirection, bottomRowStyle, bottomSideStyle, bottomScrollContainer } = widget
  const drawn = cells.map((cell, key) => (
    <View key={key} style={bottomSideStyle as ViewStyle}>
      {draw(cell, 0)}
    </View>
  ))
  if (bottomItemsDirection === 'col') return <View style={bottomScrollContainer as ViewStyle}>{drawn}</View>
  const line = [styles.line, bottomRowStyle as ViewStyle]
  if (cells.length === 1) return <View style={[bottomScrollContainer as ViewStyle, line]}>{drawn}</View>
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={bottomScrollContainer as ViewStyle}
    >
      <View style={line}>{drawn}</View>
    </ScrollView>
  )
}

/** One row of a list: its cells in the places that the template gives them. */
export const RenderListItemComponent = memo((props: Props) => {
  const { mainConfig, widget, itemConfig, value: row, index, host, expression, nested = false, offset } = props
  const place = useMemo(() => host.placeOf(row, index), [host, row, index])
  // An area that the user has closed. Rows are drawn by components that belonged to others before.
  const [closed, setClosed] = useState<{ row: unknown; area: string }>()
  const hidden = closed?.row === row.id ? closed?.area : undefined

  const drawn = isBlank(expression) ? itemConfig : itemConfig.filter((column) => checkIsShow(column, expression, row))
  const plan = drawn.length === itemConfig.length ? props.plan : rowPlan(drawn, mainConfig)
  const { top, left, lines, right, bottom, background } = plan

  const chevron = ({ column }: Cell) => {
    const toggle = () => setClosed(hidden ? undefined : { row: row.id, area: String(column.hideShowArea) })
    return (
      <Press
        key="opens"
        label={translate('more')}
        aria-expanded={!hidden}
        style={styles.chevron}
        onPress={String(column.showArrowIcon) === '1' ? toggle : () => host.press(row, column)}
      >
        <Icon
          name={hidden ? 'chevron-down' : 'chevron-right'}
          size={16}
          color={palette.faint}
          style={column.iconStyle}
        />
      </Press>
    )
  }
  const body = lines.map(({ cells, box }, key) => {
    if (cells[0].opens) return chevron(cells[0])
    if (cells.length === 1 && box.height === undefined && cells[0].column.itemWidth === undefined)
      return draw(cells[0], key)
    return (
      <View key={key} style={box}>
        {cells.map((cell, cellKey) => (cell.opens ? chevron(cell) : drawBoxed(cell, cellKey)))}
      </View>
    )
  })
  const showsLeft = left.length > 0 && hidden !== 'left'
  const showsRight = right.length > 0 && hidden !== 'right'
  const main = (
    <>
      {showsLeft || showsRight ? (
        <View style={[styles.line, !bottom.length && styles.grown]}>
          {showsLeft ? <View style={[styles.left, widget.leftItemsStyle as ViewStyle]}>{left.map(draw)}</View> : null}
          <View style={styles.body}>{hidden === 'body' ? null : body}</View>
          {showsRight ? (
            <View style={[styles.right, widget.rightItemsStyle as ViewStyle]}>{right.map(draw)}</View>
          ) : null}
        </View>
      ) : hidden === 'body' ? null : (
        body
      )}
      {bottom.length && hidden !== 'bottom' ? bottomArea(bottom, widget) : null}
    </>
  )
  const colour = rowColour(row, widget, nested)
  const card = cardLook(widget, props.place, !!host.tick)
  const moved = offset ? { transform: [{ translateX: offset }] } : undefined
  return (
    <PlaceContext.Provider value={place}>
      <Press
        testID={`row-${index}`}
        disabled={String(row.fillEmptyData) === '1'}
        style={colour || moved ? [card, colour, moved] : card}
        onPress={() => host.press(row)}
      >
        {top.length && hidden !== 'top' ? (
          top.length === 1 ? (
            draw(top[0], 0)
          ) : (
            <View style={styles.line}>{drawSideBySide(top)}</View>
          )
        ) : null}
        {background ? (
          <Background
            column={background}
            row={row}
            index={index}
            gradient={String(widget.backgroundImageGradient) === '1'}
          >
            {main}
          </Background>
        ) : (
          main
        )}
      </Press>
    </PlaceContext.Provider>
  )
})

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  grown: { flexGrow: 1 },
  left: { flexDirection: 'row', alignItems: 'center' },
  body: { flex: 1, minWidth: 0 },
  right: { alignItems: 'flex-end' },
  chevron: { minWidth: touch, minHeight: touch, alignItems: 'flex-end', justifyContent: 'center' },
})
