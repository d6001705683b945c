'use dom'

import * as echarts from 'echarts'
import type { DOMProps } from 'expo/dom'
import { useEffect, useRef } from 'react'
import { drawnOption } from './drawnOption'

interface Props {
  /** The option as JSON: functions would not come through to the page that draws on phones. */
  option: string
  height: number
  font: string
  onFailure: () => Promise<void>
  dom?: DOMProps
}

/** A page of its own on phones, a part of the app's page in a browser. */
const ChartPage = ({ option, height, font, onFailure }: Props) => {
  const box = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const chart = echarts.init(box.current)
    const resized = new ResizeObserver(() => chart.resize())
    try {
      chart.setOption(drawnOption(option, font))
      resized.observe(box.current!)
    } catch {
      onFailure()
    }
    return () => {
      resized.disconnect()
      chart.dispose()
    }
  }, [option])
  return <div ref={box} style={{ width: '100%', height }} />
}
export default ChartPage
