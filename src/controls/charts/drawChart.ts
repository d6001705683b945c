import * as echarts from 'echarts'
import 'echarts/theme/v5'

/** Draws the option into the box, again when that changes its size, until the function that it gives is called. */
export const drawChart = (box: HTMLDivElement, makeOption: () => echarts.EChartsCoreOption, words?: object) => {
  // Options are written for charts with the legend above them.
  const chart = echarts.init(box, 'v5', { locale: words as echarts.EChartsInitOpts['locale'] })
  const resized = new ResizeObserver(() => chart.resize())
  const end = () => {
    resized.disconnect()
    chart.dispose()
  }
  try {
    chart.setOption(makeOption())
  } catch (error) {
    end()
    throw error
  }
  resized.observe(box)
  return end
}
