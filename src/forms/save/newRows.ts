import type { Dict, ScreenConfig } from '@/core/types'
import { identityOf, isBlank, isSavedAs, markSaved, readPath } from '@/core/values'
import { groupOver, groupPath, recordsOf, rowGroupsOf, rowsOf } from '../rowGroup'
import { removedRows } from '../rows/openGroups'
import type { FormSession } from '../session'

// Rows get their ids from the server, and the form gets them when it reads its record again. The user can go on before that.
// Sent without its id a second time, a row would be added twice.

/** The rows of a record that the server does not know yet, each with what is sent of it. */
export const newRows = (config: ScreenConfig, record: Dict, input: Dict, within = ''): [row: Dict, sent: Dict][] =>
  rowGroupsOf(config).flatMap((group) => {
    const path = groupPath(group)
    if ((groupOver(config, path) ?? '') !== within) return []
    const own = within ? path.slice(within.length + 1) : path
    const sent = readPath(input, own) as Dict | undefined
    return rowsOf(readPath(record, own)).flatMap((row, at): [Dict, Dict][] => {
      if (isBlank(sent?.[at])) return []
      const parts = newRows(config, row, sent![at], path)
      return row.rowstatemobile ? parts : [[row, sent![at]], ...parts]
    })
  })

/** From now on the server may have the rows, also when they are taken out before it answers. Takes that back if it refuses. */
export const noteSaved = (rows: [row: Dict, sent: Dict][]) => {
  const before = rows.map(([row]) => identityOf(row).saved)
  for (const [row, sent] of rows) markSaved(row, sent)
  return () => {
    for (const [at, [row]] of rows.entries()) markSaved(row, before[at])
  }
}

const lacksId = (row: Dict) => !row.rowstatemobile && !!identityOf(row).saved

const rowsWithoutId = ({ config, data }: FormSession, path: string): Dict[] =>
  recordsOf(config, `${path}.`, data).filter(lacksId)

export const lacksIds = (form: FormSession): boolean =>
  removedRows(form).some(lacksId) ||
  rowGroupsOf(form.config).some((group) => rowsWithoutId(form, groupPath(group)).length > 0)

/** Rows that were saved get the ids that they have in the record as the server gives it. */
export const takeIds = (form: FormSession, fresh: Dict) => {
  for (const path of rowGroupsOf(form.config).map(groupPath)) {
    const rows = rowsWithoutId(form, path)
    if (!rows.length) continue
    const given = new Map(recordsOf(form.config, `${path}.`, fresh).map((row) => [identityOf(row), row]))
    for (const row of rows) {
      const { id, rowstatemobile } = given.get(identityOf(row)) ?? {}
      if (rowstatemobile) Object.assign(row, { id, rowstatemobile })
    }
  }
}

/** The same for rows that were removed meanwhile: they are those that no row of the form is. */
export const takeIdsOfRemoved = (form: FormSession, fresh: Dict) => {
  const { config, data } = form
  const removed = removedRows(form)
  for (const row of removed.filter(lacksId)) {
    const at = `${row.rowspath}.`
    const taken = new Set([...recordsOf(config, at, data), ...removed].map(({ id }) => id))
    const isIt = (given: Dict) => !taken.has(given.id) && isSavedAs(identityOf(row).saved!, given)
    const { id, rowstatemobile } = recordsOf(config, at, fresh).find(isIt) ?? {}
    if (rowstatemobile) Object.assign(row, { id, rowstatemobile })
  }
}
