import { globValue } from '@/core/globValue'
import { formHost } from '@/core/hosts'
import type { FieldMeta } from '@/core/types'
import { isBlank, readPath } from '@/core/values'
import type { RowPlace } from '@/expressions'
import { runFormHandler } from './handlers'
import { publishData, publishEditedRow } from './publish'
import { reloadRelations } from './relations'
import { countCalled, track } from './running'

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

const callsForNothing = (field?: FieldMeta | null) =>
  !field || isBlank(field.parampath) || field.changeEventType === 'kpi'

/**
 * A field of the open form has a new value, which is in its record: runs what scripts have defined for that and loads the
 * rows that depend on it. In a row group, `row` says whose field it was.
 */
export const ChangeEventInput = (field?: FieldMeta | null, row?: RowPlace): Promise<void> =>
  callsForNothing(field) ? Promise.resolve() : track(() => runChange(field!, row))

/** The same for a change that a script calls for: it has its turn after the script's next statements. */
export const changeCalledFor = (field: FieldMeta, row: () => RowPlace | undefined): Promise<void> => {
  if (callsForNothing(field)) return Promise.resolve()
  countCalled()
  const config = globValue.mainConfig!
  return track(async () => {
    await new Promise((done) => setTimeout(done, 1))
    // The form may still be opening: its scripts call for changes, too.
    if (globValue.mainConfig === config) await runChange(field, row())
  })
}
