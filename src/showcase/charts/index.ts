import type { Dict } from '@/core/types'
import { barSampleOptions, scatterSampleOptions } from './barOptions'
import { graphSampleOptions } from './graphOptions'
import { lineSampleOptions } from './line'
import {
  funnelSampleOptions,
  gaugeSampleOptions,
  pieSampleOptions,
  radarSampleOptions,
  sunburstSampleOptions,
} from './roundOptions'
import { parallelSampleOptions, treeSampleOptions } from './treeOptions'

/** The samples of each kind of chart, made when they are first shown. */
export const chartSamples = {
  Line: lineSampleOptions,
  Pie: pieSampleOptions,
  Bar: barSampleOptions,
  Scatter: scatterSampleOptions,
  Radar: radarSampleOptions,
  Graph: graphSampleOptions,
  Tree: treeSampleOptions,
  Sunburst: sunburstSampleOptions,
  Parallel: parallelSampleOptions,
  Funnel: funnelSampleOptions,
  Gauge: gaugeSampleOptions,
} satisfies Dict<() => Dict[]>
