'use dom'

import type { DOMProps } from 'expo/dom'
import { useRef, useState } from 'react'
import { useChart } from '@/controls/charts/useChart'
import type { Dict } from '@/core/types'
import { chartSamples } from '.'

const height = 250

const Chart = ({ option }: { option: Dict }) => {
  const box = useRef<HTMLDivElement>(null)
  useChart(box, () => option, console.error, option)
  return <div ref={box} style={{ width: '100%', height, backgroundColor: '#fff' }} />
}

/** All charts of one kind below each other. Their options hold functions, so they are made where they are drawn. */
const SampleCharts = ({ kind }: { kind: string; dom?: DOMProps }) => {
  const [options] = useState(() => chartSamples[kind as keyof typeof chartSamples]())
  return (
    <div style={{ height: '100%', overflowY: 'auto', touchAction: 'pan-y' }}>
      {options.map((option, at) => (
        <Chart key={at} option={option} />
      ))}
    </div>
  )
}
export default SampleCharts
