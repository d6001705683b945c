import { useMemo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { PlaceContext, recordPlace } from '@/controls/field'
import type { BodyProps } from '@/core/screens'
import type { Dict } from '@/core/types'
import {
  EmptyState,
  ErrorState,
  gutter,
  KeptScroll,
  pageWidth,
  palette,
  radius,
  Spinner,
  shadow,
  space,
  Txt,
} from '@/core/ui'
import { asList } from '@/core/values'
import { RenderChart } from '@/dataview'
import { chartRows, type LayoutBlock } from './layout'

const Chart = ({ config, rows: given }: Exclude<LayoutBlock, string>) => {
  const [rows, setRows] = useState<Dict[] | null | undefined>(given)
  const [isLoading, setLoading] = useState(false)
  const load = async () => {
    setLoading(true)
    setRows(await chartRows(config).catch(() => undefined))
    setLoading(false)
  }
  const place = useMemo(() => recordPlace({ ...rows }), [rows])
  const title = config.labelname || config.title
  return (
    <>
      {title ? (
        <Txt kind="heading" role="heading">
          {title}
        </Txt>
      ) : null}
      {rows ? (
        <PlaceContext.Provider value={place}>
          <RenderChart item={config} />
        </PlaceContext.Provider>
      ) : isLoading ? (
        <Spinner />
      ) : rows === null ? (
        <EmptyState />
      ) : (
        <ErrorState onRetry={load} />
      )}
    </>
  )
}

/** The charts of a layout, each on a card of its own. */
export const LayoutChart = ({ config, height }: BodyProps) => {
  const blocks = asList<LayoutBlock>(config.charts)
  const cards = blocks.map((block, index) => (
    <View key={index} style={styles.card}>
      {typeof block === 'string' ? <Txt>{block}</Txt> : <Chart {...block} />}
    </View>
  ))
  if (!blocks.length) return <EmptyState />
  if (height === 'auto') return <View style={[styles.cards, styles.fitted]}>{cards}</View>
  return (
    <KeptScroll tabIndex={0} contentContainerStyle={styles.cards}>
      {cards}
    </KeptScroll>
  )
}

const styles = StyleSheet.create({
  cards: { width: '100%', maxWidth: pageWidth, alignSelf: 'center', gap: space.m, padding: gutter },
  fitted: { paddingVertical: 0 },
  card: { gap: space.m, padding: space.l, borderRadius: radius.m, backgroundColor: palette.card, ...shadow.card },
})
