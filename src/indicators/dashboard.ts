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

/**
 * Loads the charts of a dashboard one after another and gives each as soon as it is there. One that the server refuses or
 * describes wrongly is left out: the others are worth seeing without it. For one that did not come it gives nothing.
 */
export async function* loadCharts(positions: Dict[]): AsyncGenerator<ChartCard | undefined> {
  for (const { related_indicator_id } of positions) {
    const ask = getDataStandartChartConfig(related_indicator_id, { quiet: true })
    const answer: IndicatorChartConfig | undefined | null = await ask.catch(() => null)
    const card = answer && chartCard(answer)
    if (card) yield { ...card, title: answer.chartconfig?.name }
    if (answer === null) yield undefined
  }
}
