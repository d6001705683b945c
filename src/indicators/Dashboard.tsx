import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { EChart } from '@/controls/charts'
import { translate } from '@/core/language'
import type { BodyProps } from '@/core/screens'
import { heightPixel, setWidth } from '@/core/sizes'
import { EmptyState, ErrorState, KeptScroll, pageWidth, palette, radius, Spinner, space, Txt } from '@/core/ui'
import { asList, checkTypeAndTranslate } from '@/core/values'
import { type ChartCard, chartCard, loadCharts } from './dashboard'

const Card = ({ title, option }: ChartCard) => {
  const name = title && String(checkTypeAndTranslate(title, translate))
  return (
    <View style={[styles.card, { height: heightPixel(280), marginTop: setWidth(5) }]}>
      <EChart option={option} height={heightPixel(250)} label={name} />
      <Txt role="heading" numberOfLines={2} style={styles.title}>
        {name}
      </Txt>
    </View>
  )
}

/** Charts below each other; the first ones are there while the others still load. */
export const Dashboard = ({ config, height }: BodyProps) => {
  const [cards, setCards] = useState<ChartCard[]>([])
  const [isLoading, setLoading] = useState(true)
  const [hasFailed, setFailed] = useState(false)
  const positions = asList(config.positiondata)
  useEffect(() => {
    if (!isLoading) return
    let isShown = true
    const load = async () => {
      for await (const card of loadCharts(positions)) {
        if (!isShown) return
        if (card) setCards((before) => [...before, card])
        else setFailed(true)
        // The first is seen before the last is drawn.
        await new Promise((done) => setTimeout(done))
      }
      if (isShown) setLoading(false)
    }
    void load()
    return () => {
      isShown = false
    }
  }, [isLoading])
  const again = () => {
    setCards([])
    setFailed(false)
    setLoading(true)
  }
  const content = (
    <>
      {cards.map((card, index) => (
        <Card key={index} {...card} />
      ))}
      {isLoading ? <Spinner style={styles.more} /> : hasFailed ? <ErrorState onRetry={again} /> : null}
    </>
  )
  if (!positions.length) return <EmptyState />
  if (!isLoading && !cards.length) return <ErrorState onRetry={again} />
  if (height === 'auto') return <View style={styles.page}>{content}</View>
  return (
    <KeptScroll tabIndex={0} style={styles.room} contentContainerStyle={styles.page}>
      {content}
    </KeptScroll>
  )
}

export const SingleChart = ({ config }: BodyProps) => {
  const card = chartCard(config)
  return card ? (
    <KeptScroll tabIndex={0} style={styles.room} contentContainerStyle={styles.page}>
      <Card {...card} />
    </KeptScroll>
  ) : (
    <EmptyState text="chartBroken" />
  )
}

const styles = StyleSheet.create({
  room: { flex: 1, backgroundColor: palette.ground },
  page: { width: '100%', maxWidth: pageWidth, alignSelf: 'center', paddingBottom: space.xl },
  card: {
    width: '94%',
    marginLeft: '3%',
    paddingLeft: '2%',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: palette.line,
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
  title: { position: 'absolute', left: 0, right: 0, bottom: '5%', paddingHorizontal: space.m, textAlign: 'center' },
  more: { minHeight: 120 },
})
