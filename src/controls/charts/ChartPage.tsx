'use dom'

import type { DOMProps } from 'expo/dom'
import { useRef } from 'react'
import { drawnOption } from './drawnOption'
import { useChart } from './useChart'

interface Props {
  /** The option as JSON: functions would not come through to the page that draws on phones. */
  option: string
  height: number
  font: string
  /** Names of months and tools. */
  words: object
  onFailure: () => Promise<void>
  dom?: DOMProps
}

/** A page of its own on phones, a part of the app's page in a browser. */
const ChartPage = ({ option, height, font, words, onFailure }: Props) => {
  const box = useRef<HTMLDivElement>(null)
  useChart(
    box,
    () => drawnOption(option, font, box.current?.clientWidth),
    onFailure,
    option + JSON.stringify(words),
    words,
  )
  return <div ref={box} style={{ width: '100%', height }} />
}
export default ChartPage
