import { registerControls } from '@/controls/field'
import { registerWidgetViews } from '@/core/dialogs'
import { lazyPart } from '@/core/ui'
import { registerListKinds } from '@/dataview'
import { formOf } from '../session'
import { ProcessDtlAddRows } from './addRows/ProcessDtlAddRows'
import { ProcessDtl } from './groups/ProcessDtl'
import { RenderGroupFields } from './groups/RenderGroupFields'

export { AddRow } from './addRows/AddRow'
export { FormScreen } from './FormScreen'

registerControls({ RenderGroupFields, ProcessDtl })
registerWidgetViews({
  rows: ({ mainConfig, ...shown }) => <ProcessDtlAddRows form={mainConfig && formOf(mainConfig)} {...shown} />,
})
registerListKinds({
  slider: lazyPart(async () => ({ default: (await import('./lists/DetailRowsSlider')).DetailRowsSlider })),
  chart: lazyPart(async () => ({ default: (await import('./lists/DetailDonutChart')).DetailDonutChart })),
  busSeat: lazyPart(async () => ({ default: (await import('./lists/BusSeat')).BusSeat })),
  calendar: lazyPart(async () => ({ default: (await import('./lists/CalendarList')).CalendarList })),
  timeTable: lazyPart(async () => ({ default: (await import('./lists/timeTable/TimeTables')).TimeTables })),
})
