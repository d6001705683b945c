import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import {
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native'
import type { RowItem } from './listItems'

/** So many columns are drawn at each side of those in sight. */
const beside = 6
/** So many come and go together. */
const step = 2

interface Props {
  /** How far they were moved. */
  moved: { now: () => number; set: (offset: number) => void }
  tiles: RowItem[]
  /** How many lines there are. */
  lines: number
  width: number
  style?: ViewStyle
  tabOrder: ViewProps
  draw: (tile: RowItem) => ReactNode
  onEnd?: () => void
}

/** Some lines of tiles that scroll sideways together. Only those near the ones in sight are drawn. */
export const TileLines = ({ moved, tiles, lines, width, style, tabOrder, draw, onEnd }: Props) => {
  const window = useWindowDimensions()
  const firstAt = (offset: number) => Math.floor(offset / width / step) * step
  const [first, setFirst] = useState(() => firstAt(moved.now()))
  const scroller = useRef<ScrollViewInstance>(null)
  useLayoutEffect(() => scroller.current?.scrollTo({ x: moved.now(), animated: false }), [])
  const isAtEnd = useRef(false)
  const count = Math.ceil(tiles.length / lines)
  const from = Math.max(0, first - beside)
  const near = tiles.slice(from * lines, (first + Math.ceil(window.width / width) + step + beside) * lines)
  return (
    <ScrollView
      ref={scroller}
      horizontal
      keyboardShouldPersistTaps="handled"
      bounces={false}
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent: { contentOffset, layoutMeasurement, contentSize } }) => {
        moved.set(contentOffset.x)
        setFirst(firstAt(contentOffset.x))
        const wasAtEnd = isAtEnd.current
        isAtEnd.current = contentOffset.x + 2 * layoutMeasurement.width > contentSize.width
        if (isAtEnd.current && !wasAtEnd) onEnd?.()
      }}
    >
      <View style={style} {...tabOrder}>
        {Array.from({ length: lines }, (_, line) => (
          <View key={line} style={[styles.line, { width: count * width, paddingLeft: from * width }]}>
            {near.filter((_, index) => index % lines === line).map(draw)}
          </View>
        ))}
      </View>
    </ScrollView>
  )
}

const styles = StyleSheet.create({ line: { flexDirection: 'row' } })
