import { memo, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { Animated, type DimensionValue, type ScrollViewInstance, StyleSheet, View, type ViewStyle } from 'react-native'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { getWidth } from '@/core/sizes'
import { Icon, PageDots, Press, space, useKept, useRoom } from '@/core/ui'
import { isOn } from '@/core/values'
import { isRowShown } from '../conditions'
import type { ListProps } from './host'
import { ListRow } from './ListRow'
import type { RowItem } from './listItems'
import type { SharedByRows } from './sharedByRows'
import { useListRows } from './useListRows'

/** A card without a width of its own leaves room for the ones beside it, also in a large window. */
const mostWidth = 420
/** So many cards to each side may be in sight. */
const reach = 9
/** So many are drawn before the user turns to them: as a rule that is all of them. */
const drawn = 12

/** Nobody turns further than that in one direction: until then, cards that go round follow each other without end. */
const farthest = 150

/** Cards beside the one in the middle are paler, as long as their texts can be read. */
const readable = 0.97

/** What browsers do in place of counting: they come to rest at the beginning of a card. */
const snaps = { scrollSnapType: 'x mandatory' } as ViewStyle
const snapStop = { scrollSnapAlign: 'start' } as ViewStyle

interface CardProps {
  list: SharedByRows
  item: RowItem
  /** Its place in the strip. */
  at: number
  /** How far the cards were moved. */
  offset: Animated.Value
  width: number
  height?: DimensionValue
  /** What a card beside the one in the middle looks like. */
  scale: number
  opacity: number
  /** Smaller than the one in the middle: its buttons would be too small for a finger. */
  isSmall: boolean
}

const Card = memo(({ list, item, at, offset, width, height, scale, opacity, isSmall }: CardProps) => {
  /** A value that the card has in the middle, beside it, and further away. */
  const near = (here: number, beside: number, far = beside, side = 1) =>
    offset.interpolate({
      inputRange: [-reach, -1, 0, 1, reach].map((distance) => (at + distance) * width),
      outputRange: [side * far, side * beside, here, beside, far],
    })
  // Smaller cards move up to their neighbours: what comes next shows at the edge.
  const shift = (width * (1 - scale)) / 2
  return (
    <View style={[{ width, height }, snapStop]}>
      <Animated.View
        style={{
          flexGrow: 1,
          opacity: near(1, opacity),
          transform: [{ translateX: near(0, shift, (2 * reach - 1) * shift, -1) }, { scale: near(1, scale) }],
        }}
      >
        <ListRow list={list} item={item} hidesMenu={isSmall} />
      </Animated.View>
    </View>
  )
})

/** Rows as cards, of which one stands in the middle. */
export const CarouselList = (props: ListProps) => {
  const { mainConfig, widget, rows, dtlConfig, fitted, paging } = props
  const { width } = useRoom()
  const { shared, menu } = useListRows(props, undefined, true)
  const { bodyStyle, sliderWidth = fitted ? getWidth() : width, itemHeight } = widget
  const { itemWidth = Math.min(mostWidth, width - 45) } = widget
  const { inactiveSlideScale = 0.7 } = widget
  const besideOpacity = Math.max(readable, widget.inactiveSlideOpacity ?? 0)
  const cards = useMemo(
    () =>
      rows
        .filter((row) => !row.offset && isRowShown(row))
        .map((row, index): RowItem => ({ id: String(row.id ?? index), row, index, place: 'inner' })),
    [rows],
  )
  const isFromStart = widget.activeSlideAlignment === 'start'
  // A card stands in the middle of its room, and the first one in line with what is above it.
  const { width: cardWidth, marginLeft, marginRight } = widget.itemStyle ?? {}
  const isInMiddle = typeof cardWidth === 'number' && marginLeft === undefined && marginRight === undefined
  const edge = Number(bodyStyle?.paddingHorizontal ?? 0) - (isInMiddle ? (itemWidth - cardWidth) / 2 : 0)
  const margin = isFromStart ? edge : (sliderWidth - itemWidth) / 2
  const turns = cards.length * itemWidth + 2 * margin > sliderWidth
  // Cards that go round stand in the strip again and again; it begins in its middle.
  const rounds = turns && isOn(widget.loop) ? Math.ceil(farthest / cards.length) : 0
  const home = rounds * cards.length

  const scroller = useRef<ScrollViewInstance>(null)
  const [active, setActive] = useKept(mainConfig, `card ${dtlConfig?.paramrealpath ?? ''}`, home)
  const [offset] = useState(() => new Animated.Value(active * itemWidth))
  const chosen = cards.length ? active % cards.length : 0
  const scrollTo = (at: number, animated: boolean) => scroller.current?.scrollTo({ x: at * itemWidth, animated })
  useLayoutEffect(() => {
    // More rows or another width: the same card stands elsewhere now.
    const at = home + chosen
    setActive(at)
    offset.setValue(at * itemWidth)
    scrollTo(at, false)
  }, [home, itemWidth])

  const group = widget.setValueActiveIndex ? dtlConfig?.paramrealpath : undefined
  useEffect(() => {
    // Scripts ask which row is in the middle.
    if (group)
      globValue.carouselActiveIndexValue = { ...globValue.carouselActiveIndexValue, [group]: cards[chosen]?.row }
  }, [group, chosen, cards[chosen]])

  const moved = (at: number) => {
    setActive(at)
    if (at !== active && at % cards.length >= cards.length - drawn) paging?.next()
  }
  const last = rounds ? 2 * home + cards.length - 1 : cards.length - 1
  const show = (at: number) => scrollTo(Math.min(last, Math.max(0, at)), true)
  /** Of cards that go round, the way to one that stands there already: browsers come to rest at no other. */
  const showCard = (index: number) => {
    const way = index - chosen
    const ways = rounds ? [way, way - cards.length, way + cards.length] : [way]
    show(active + (ways.find((by) => by >= -before && by <= behind) ?? way))
  }
  // Each of them once, as long as that fills the strip.
  const before = rounds ? Math.min(drawn, Math.max(1, Math.floor((cards.length - 1) / 2))) : drawn
  const inSight = Math.ceil((sliderWidth - margin) / itemWidth) - 1
  const behind = rounds ? Math.min(drawn, Math.max(inSight, cards.length - 1 - before)) : drawn
  const from = Math.max(0, active - before)
  const to = Math.min(last, active + behind)
  const turn = (by: 1 | -1) => (
    <Press
      label={translate(by > 0 ? 'next' : 'prev')}
      style={[styles.turn, by > 0 ? { right: space.s } : { left: space.s }]}
      onPress={() => show(active + by)}
    >
      <Icon name={by > 0 ? 'chevron-right' : 'chevron-left'} color="#fff" />
    </Press>
  )
  return (
    <View style={{ width: sliderWidth, alignSelf: 'center', paddingTop: bodyStyle?.paddingTop }}>
      <Animated.ScrollView
        ref={scroller as never}
        horizontal
        keyboardShouldPersistTaps="handled"
        snapToInterval={itemWidth}
        style={[snaps, { scrollPaddingLeft: margin } as ViewStyle]}
        decelerationRate="fast"
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        contentOffset={{ x: home * itemWidth, y: 0 }}
        // The last card, too, comes to stand where the first one stood.
        contentContainerStyle={{
          paddingLeft: margin,
          paddingRight: turns && isFromStart ? sliderWidth - itemWidth - margin : margin,
        }}
        onScroll={Animated.event([{ nativeEvent: { contentOffset: { x: offset } } }], {
          useNativeDriver: false,
          listener: ({ nativeEvent }: { nativeEvent: { contentOffset: { x: number } } }) =>
            moved(Math.round(nativeEvent.contentOffset.x / itemWidth)),
        })}
      >
        <View style={{ width: from * itemWidth }} />
        {Array.from({ length: Math.max(0, to - from + 1) }, (_, step) => from + step).map((at) => {
          const item = cards[at % cards.length]
          return (
            <Card
              key={rounds ? at : item.id}
              list={shared}
              item={item}
              at={at}
              offset={offset}
              width={itemWidth}
              height={itemHeight}
              scale={inactiveSlideScale}
              opacity={besideOpacity}
              isSmall={inactiveSlideScale < 1 && at !== active}
            />
          )
        })}
        <View style={{ width: Math.max(0, last - to) * itemWidth }} />
      </Animated.ScrollView>
      {menu}
      {String(widget.paginationShow) === '0' ? null : (
        <PageDots
          count={cards.length}
          active={chosen}
          width={sliderWidth}
          onPress={showCard}
          style={widget.dotContainerStyle as ViewStyle}
          dotStyle={widget.dotStyle as ViewStyle}
        />
      )}
      {/* Beside low cards they stand over the dots' line: a press is theirs. */}
      {isOn(widget.nextPrevButtonShow) ? (
        <>
          {turn(-1)}
          {turn(1)}
        </>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  turn: {
    position: 'absolute',
    top: '45%',
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.35)',
  },
})
