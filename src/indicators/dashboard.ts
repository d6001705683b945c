import { prepareCharts } from '@/controls/charts'
import type { Loaded, ScreenOpening } from '@/core/screens'
import type { Dict } from '@/core/types'
import { isEmpty } from '@/core/values'
import { getDataStandartChartConfig, getVelmorantDashboardConfig } from '@/session'

/** What the server answers for a chart. */
export interface IndicatorChartConfig extends Dict {
  /** `buildcharconfig` is an ECharts option as text. */
  chartconfig?: { name?: string; buildcharconfig?: string }
  data?: unknown
}

export interface ChartCard {
  title?: string
  option: Dict
}

/** The chart as it is drawn; nothing when its option cannot be read. */
export const chartCard = ({ chartconfig, data }: IndicatorChartConfig): ChartCard | undefined => {
  try {
    const option: Dict = isEmpty(chartconfig?.buildcharconfig) ? {} : JSON.parse(chartconfig!.buildcharconfig!)
    return { title: option.name, option: { ...option, data } }
  } catch {
    return undefined
  }
}

export const runVelmorantDashBoard = async ({ item }: ScreenOpening): Promise<Loaded> => {
  prepareCharts()
  const dashboard = await getVelmorantDashboardConfig(item.actionmetadataid)
  return (
    dashboard && {
      config: { ...dashboard, dashBoard: 1, title: item.name || dashboard.name },
      data: {},
      expression: {},
    }
  )
}

export const runVelmorantChart = async ({ item }: ScreenOpening): Promise<Loaded> => {
  prepareCharts()
  const chart = await getDataStandartChartConfig(item.actionmetadataid)
  return (
    chart && {
      config: { ...chart, chart: 1, title: item.name || chart.chartconfig?.name },
      data: chart.data,
      expression: {},
    }
  )
}

/** So many charts are asked for at a time: a server that works them out one by one would let the last of them wait in vain. */
const mostAtOnce = 4

/**
 * Asks for the charts of a dashboard side by side and gives each in its turn, as soon as it is there. One that the server refuses
 * or describes wrongly is left out: the others are worth seeing without it. For one that did not come it gives nothing.
 */
export async function* loadCharts(positions: Dict[]): AsyncGenerator<ChartCard | undefined> {
  const ask = ({ related_indicator_id }: Dict) =>
    getDataStandartChartConfig(related_indicator_id, { quiet: true }).catch(() => null)
  const asked: ReturnType<typeof ask>[] = []
  for (const at of positions.keys()) {
    asked.push(...positions.slice(asked.length, at + mostAtOnce).map(ask))
    const answer: IndicatorChartConfig | undefined | null = await asked[at]
    const card = answer && chartCard(answer)
    if (card) yield { ...card, title: answer.chartconfig?.name }
    if (answer === null) yield undefined
  }
}
