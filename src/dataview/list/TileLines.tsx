import { type ReactNode, useRef, useState } from 'react'
import { ScrollView, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import type { RowItem } from './listItems'

/** So many columns are drawn at each side of those in sight. */
const beside = 6
/** So many come and go together. */
const step = 2

interface Props {
  tiles: RowItem[]
  /** How many lines there are. */
  lines: number
  width: number
  style?: ViewStyle
  draw: (tile: RowItem) => ReactNode
  onEnd?: () => void
}

/** Some lines of tiles that scroll sideways together. Only those near the ones in sight are drawn. */
export const TileLines = ({ tiles, lines, width, style, draw, onEnd }: Props) => {
  const window = useWindowDimensions()
  const [first, setFirst] = useState(0)
  const isAtEnd = useRef(false)
  const count = Math.ceil(tiles.length / lines)
  const from = Math.max(0, first - beside)
  const near = tiles.slice(from * lines, (first + Math.ceil(window.width / width) + step + beside) * lines)
  return (
    <ScrollView
      horizontal
      bounces={false}
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent: { contentOffset, layoutMeasurement, contentSize } }) => {
        setFirst(Math.floor(contentOffset.x / width / step) * step)
        const wasAtEnd = isAtEnd.current
        isAtEnd.current = contentOffset.x + 2 * layoutMeasurement.width > contentSize.width
        if (isAtEnd.current && !wasAtEnd) onEnd?.()
      }}
    >
      <View style={style}>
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
