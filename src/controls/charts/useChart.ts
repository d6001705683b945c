import * as echarts from 'echarts'
import 'echarts/theme/v5'
import { type RefObject, useEffect } from 'react'

/** Draws the option into the box, again when the box or the option changes. */
export const useChart = (
  box: RefObject<HTMLDivElement | null>,
  makeOption: () => echarts.EChartsCoreOption,
  onFailure: () => unknown,
  key: unknown,
) =>
  useEffect(() => {
    // Options are written for charts with the legend above them.
    const chart = echarts.init(box.current, 'v5')
    const resized = new ResizeObserver(() => chart.resize())
    try {
      chart.setOption(makeOption())
      resized.observe(box.current!)
    } catch {
      onFailure()
    }
    return () => {
      resized.disconnect()
      chart.dispose()
    }
  }, [key])
