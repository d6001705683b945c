import { globValue } from '@/core/globValue'
import { formHost } from '@/core/hosts'
import type { FieldMeta } from '@/core/types'
import { isBlank, readPath } from '@/core/values'
import type { RowPlace } from '@/expressions'
import { runFormHandler } from './handlers'
import { publishData, publishEditedRow } from './publish'
import { reloadRelations } from './relations'
import { track } from './running'

const isKpiButton = ({ paramname }: FieldMeta) => String(paramname).toLowerCase() === 'kpidtlbtn'

/** What a change calls for, without a save waiting for it. */
export const runChange = async (field: FieldMeta, row?: RowPlace) => {
  if (isKpiButton(field)) {
    formHost.openKpi(field, row && readPath(globValue.data, row.group)?.[row.index!], globValue.mainConfig)
  } else {
    // What the user did shows at once; a script may take its time.
    if (row?.edited) publishEditedRow()
    else publishData()
    const handler = readPath(globValue.expression, `${String(field.parampath).toLowerCase()}function`)
    if (typeof handler === 'function' && !(await runFormHandler(handler, row))) return
  }
  await reloadRelations(field)
}

/**
 * A field of the open form has a new value, which is in its record: runs what scripts have defined for that and loads the
 * rows that depend on it. In a row group, `row` says whose field it was.
 */
export const ChangeEventInput = (field?: FieldMeta | null, row?: RowPlace): Promise<void> =>
  !field || isBlank(field.parampath) || field.changeEventType === 'kpi'
    ? Promise.resolve()
    : track(() => runChange(field, row))
