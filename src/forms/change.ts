import { formHost } from '@/core/hosts'
import type { FieldMeta } from '@/core/types'
import { isBlank, readPath } from '@/core/values'
import type { RowPlace } from '@/expressions'
import { changeHandler, runFormHandler } from './handlers'
import { publishData, publishEditedRow } from './publish'
import { reloadRelations } from './relations'
import type { FormSession } from './session'

const isKpiButton = ({ paramname }: FieldMeta) => String(paramname).toLowerCase() === 'kpidtlbtn'

/** What a change calls for, without a save waiting for it. */
export const runChange = async (form: FormSession, field: FieldMeta, row?: RowPlace) => {
  if (isKpiButton(field)) {
    const record = row?.edited ? form.now.modalData?.[row.group] : row && readPath(form.data, row.group)?.[row.index!]
    formHost.openKpi(field, record, form.config)
  } else {
    // What the user did shows at once; a script may take its time.
    if (row?.edited) publishEditedRow(form)
    else publishData(form)
    const handler = changeHandler(form.expression, field)
    if (handler && !(await runFormHandler(form, handler, row))) return
  }
  await reloadRelations(form, field)
}

const callsForNothing = (field?: FieldMeta | null) =>
  !field || isBlank(field.parampath) || field.changeEventType === 'kpi'

/**
 * A field of the form has a new value, which is in its record: runs what scripts have defined for that and loads the
 * rows that depend on it. In a row group, `row` says whose field it was.
 */
export const ChangeEventInput = (form: FormSession, field?: FieldMeta | null, row?: RowPlace): Promise<void> =>
  callsForNothing(field) ? Promise.resolve() : form.work.track(() => runChange(form, field!, row))

/** The same for a change that a script calls for: it has its turn after the script's next statements. */
export const changeCalledFor = (
  form: FormSession,
  field: FieldMeta,
  row: () => RowPlace | undefined,
): Promise<void> => {
  if (callsForNothing(field)) return Promise.resolve()
  form.work.countCalled()
  return form.work.track(async () => {
    await new Promise((done) => setTimeout(done, 1))
    // The form may still be opening: its scripts call for changes, too.
    if (form.values.isThere) await runChange(form, field, row())
  })
}
