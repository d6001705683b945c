import { LinearGradient } from 'expo-linear-gradient'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { getImageUrl } from '@/core/files'
import type { Dict, FieldMeta } from '@/core/types'
import { pictures, useFailed } from '@/core/ui'
import { lastName } from '@/core/values'
import { Pic } from '@/platform/Pic'

/** Rows of a masonry have two heights, and some are moved up; which ones goes by the row's number. */
const tallRows = [0, 3, 4, 7, 8]
const movedRows = [2, 4, 5, 9]
export const masonryMargin = (index: number, { marginTop }: { marginTop?: number }) =>
  movedRows.includes(index) ? marginTop : undefined
export const masonryHeight = (
  index: number,
  { evenItemHeight, oddItemHeight }: { evenItemHeight: number; oddItemHeight: number },
) => (tallRows.includes(index) ? evenItemHeight : oddItemHeight)

interface Props {
  column: FieldMeta
  row: Dict
  index: number
  gradient: boolean
  children: ReactNode
}

/** A picture behind a row. */
export const RowBackground = ({ column, row, index, gradient, children }: Props) => {
  const { style, randomHeight, gradientColors, gradientStart, gradientEnd } = column
  const [failed, noteFailed] = useFailed(row)
  const found = getImageUrl(row[lastName(column.paramrealpath)] || column.defaultdata)
  const isMissing = !found || (typeof found === 'string' && failed.includes(found))
  const source = isMissing ? pictures['unnamed.png'] : typeof found === 'object' ? found.data : { uri: found }
  const borderRadius = style?.borderRadius ?? 0
  return (
    <View style={[{ width: '100%' }, style, randomHeight && { height: masonryHeight(index, randomHeight) }]}>
      <Pic
        alt=""
        source={source}
        onError={typeof found === 'string' ? () => noteFailed(found) : undefined}
        style={[StyleSheet.absoluteFill, { borderRadius }]}
      />
      {gradient ? (
        <LinearGradient
          colors={gradientColors ?? ['transparent', 'rgba(0,0,0,0.8)']}
          start={gradientStart}
          end={gradientEnd}
          style={[StyleSheet.absoluteFill, { borderRadius }]}
        />
      ) : null}
      {children}
    </View>
  )
}
