import { registerControls } from '@/controls/field'
import { registerWidgetViews } from '@/core/dialogs'
import { ProcessDtlAddRows } from './addRows/ProcessDtlAddRows'
import { ProcessDtl } from './groups/ProcessDtl'
import { RenderGroupFields } from './groups/RenderGroupFields'

export { AddRow } from './addRows/AddRow'
export { FormScreen } from './FormScreen'

registerControls({ RenderGroupFields, ProcessDtl })
registerWidgetViews({ rows: (content) => <ProcessDtlAddRows {...content} /> })
