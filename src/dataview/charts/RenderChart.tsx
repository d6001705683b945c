import { type ComponentType, memo, Suspense } from 'react'
import { type ControlProps, readField, usePlace, useWatched, variantsOf } from '@/controls/field'
import { Spinner, soon } from '@/core/ui'
import { isEmpty, isObject } from '@/core/values'
import { type ChartProps, ProgressLine, ProgressLine2, ProgressLine3 } from './progress'

type Drawing = keyof Pick<
  typeof import('./drawings'),
  | 'LineChart'
  | 'BezierLineChart'
  | 'BarCharts'
  | 'PieCharts'
  | 'PiechartNew'
  | 'ContriButrionGraphs'
  | 'CircleChartInsideValue'
  | 'CircleChartBottomValue'
>
/** Drawn charts are loaded when the first of them shows. */
const drawn = (name: Drawing) =>
  soon(() => import('./drawings').then((drawings) => ({ default: drawings[name] as ComponentType<ChartProps> })))

/** For rings that others draw. */
export const Arcs = soon(() => import('./drawings').then((drawings) => ({ default: drawings.Arcs })))

const BarCharts = drawn('BarCharts')
const variants = variantsOf<ComponentType<ChartProps>>('RenderChart', {
  line: drawn('LineChart'),
  bezierLineChart: drawn('BezierLineChart'),
  barChart: BarCharts,
  am_threed_cylinder_chart: BarCharts,
  pieChart: drawn('PieCharts'),
  pie: drawn('PiechartNew'),
  contributionGraph: drawn('ContriButrionGraphs'),
  circleChartInsideValue: drawn('CircleChartInsideValue'),
  circleChartBottomValue: drawn('CircleChartBottomValue'),
  progressLine: ProgressLine,
  progressLine2: ProgressLine2,
  progressLine3: ProgressLine3,
})

/** A field that is drawn as a small chart: of one value, or of the rows that it holds. */
export const RenderChart = memo(({ item }: ControlProps) => {
  const place = usePlace()
  const own = useWatched((place) => readField(place, item))
  const record = place.record()
  // Where a chart is given a record of rows and no path into it, the rows are its values.
  const value = own ?? (isObject(Object.values(record)[0]) ? record : undefined)
  // Companies have more kinds of charts. Of a single value there is no other than its part of a whole.
  const Chart = variants.of(item.diagramtype) ?? (isObject(value) && !isEmpty(item.yaxis) ? BarCharts : ProgressLine)
  return (
    <Suspense fallback={<Spinner />}>
      <Chart item={item} value={value} record={record} />
    </Suspense>
  )
})
