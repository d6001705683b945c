import { registerControls } from '@/controls/field'
import { registerWidgetViews } from '@/core/dialogs'
import { lazyPart } from '@/core/ui'
import { registerListKinds } from '@/dataview'
import { formOf } from '../session'
import { ProcessDtlAddRows } from './addRows/ProcessDtlAddRows'
import { ProcessDtl } from './groups/ProcessDtl'
import { RenderGroupFields } from './groups/RenderGroupFields'
import { DetailDonutChart } from './lists/DetailDonutChart'
import { DetailRowsSlider } from './lists/DetailRowsSlider'

export { AddRow } from './addRows/AddRow'
export { FormScreen } from './FormScreen'

registerControls({ RenderGroupFields, ProcessDtl })
registerWidgetViews({
  rows: ({ mainConfig, ...shown }) => <ProcessDtlAddRows form={mainConfig && formOf(mainConfig)} {...shown} />,
})
registerListKinds({
  slider: DetailRowsSlider,
  chart: DetailDonutChart,
  busSeat: lazyPart(async () => ({ default: (await import('./lists/BusSeat')).BusSeat })),
  calendar: lazyPart(async () => ({ default: (await import('./lists/CalendarList')).CalendarList })),
  timeTable: lazyPart(async () => ({ default: (await import('./lists/timeTable/TimeTables')).TimeTables })),
})
