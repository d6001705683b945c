import { registerControls } from '@/controls/field'
import { registerWidgetViews } from '@/core/dialogs'
import { later } from '@/core/ui'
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
  busSeat: later(async () => ({ default: (await import('./lists/BusSeat')).BusSeat })),
  calendar: later(async () => ({ default: (await import('./lists/CalendarList')).CalendarList })),
  timeTable: later(async () => ({ default: (await import('./lists/timeTable/TimeTables')).TimeTables })),
})
