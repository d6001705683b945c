import { registerControls } from '@/controls/field'
import { registerWidgetViews } from '@/core/dialogs'
import { registerListKinds } from '@/dataview'
import { formOf } from '../session'
import { ProcessDtlAddRows } from './addRows/ProcessDtlAddRows'
import { ProcessDtl } from './groups/ProcessDtl'
import { RenderGroupFields } from './groups/RenderGroupFields'
import { BusSeat } from './lists/BusSeat'
import { CalendarList } from './lists/CalendarList'
import { DetailDonutChart } from './lists/DetailDonutChart'
import { DetailRowsSlider } from './lists/DetailRowsSlider'
import { TimeTables } from './lists/timeTable/TimeTables'

export { AddRow } from './addRows/AddRow'
export { FormScreen } from './FormScreen'

registerControls({ RenderGroupFields, ProcessDtl })
registerWidgetViews({
  rows: ({ mainConfig, ...shown }) => <ProcessDtlAddRows form={mainConfig && formOf(mainConfig)} {...shown} />,
})
registerListKinds({
  slider: DetailRowsSlider,
  chart: DetailDonutChart,
  busSeat: BusSeat,
  calendar: CalendarList,
  timeTable: TimeTables,
})
