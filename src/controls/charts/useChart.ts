import type { EChartsCoreOption } from 'echarts'
import { type RefObject, useEffect } from 'react'

// Nowhere else: what several later parts of the app import themselves, a browser loads when the app starts.
const load = () => import('./drawChart')
// A chart is about to be drawn.
load().catch(() => {})

/** Draws the option into the box, again when the option changes. */
export const useChart = (
  box: RefObject<HTMLDivElement | null>,
  makeOption: () => EChartsCoreOption,
  onFailure: () => unknown,
  key: unknown,
  /** What the chart says by itself, in the library's own order. */
  words?: object,
) =>
  useEffect(() => {
    let end: (() => void) | undefined
    let gone = false
    load()
      .then(({ drawChart }) => {
        if (!gone) end = drawChart(box.current!, makeOption, words)
      })
      .catch(onFailure)
    return () => {
      gone = true
      end?.()
    }
  }, [key])
