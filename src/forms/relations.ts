import type { Turn } from '@/core/turns'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, identityOf, isBlank, isEmpty, isOn, lastName, lower, removeAggregate } from '@/core/values'
import { type RowRef, type UndoPoint, withLoader } from '@/expressions'
import { getLookUpData } from '@/session'
import { rowsChanged } from './handlers'
import { lookupCriteria } from './lookups/criteria'
import { nameFilledRows } from './lookups/names'
import { publishData } from './publish'
import { groupPath, rowGroupAt, rowsOf, withRows } from './rowGroup'
import { groupNow, putGroup, refAround, removeRows } from './rows/openGroups'
import type { FormSession } from './session'

const isIgnored = ({ now }: FormSession, relations: Dict[]) =>
  asList<FieldMeta>(now.ignoreRelationDtlPaths).some((field) =>
    relations.some(({ parampath }) => lower(parampath) === lower(field.paramrealpath)),
  )

/** Forms whose load text runs for rows that a relation has brought. */
const followed = new WeakSet<FormSession>()
/** Changes that the load text calls for then are no reason to load the same rows again. */
export const isLoadingRelated = (form: FormSession) => followed.has(form)

const rowsArrived = async (form: FormSession, turn: Turn) => {
  publishData(form)
  await nameFilledRows(form)
  await turn.comes()
  followed.add(form)
  try {
    await rowsChanged(form)
  } finally {
    followed.delete(form)
  }
}

/** The row whose part the group is. Its user may be at another one by now. */
const rowAround = (form: FormSession, group: FieldMeta, changed?: RowRef) => {
  for (let row = changed; row; row = row.around) if (groupPath(group).startsWith(`${row.group}.`)) return row
  return refAround(form, group)
}

/** The rows of a group are those of its lookup list from now on; the user may have added some to them by then. */
const fillGroup = async (
  form: FormSession,
  group: FieldMeta,
  relation: Dict,
  turn: Turn,
  changed?: RowRef,
  undoPoint?: UndoPoint,
): Promise<boolean> => {
  const { config } = form
  const path = lower(relation.fieldpath)
  const around = rowAround(form, group, changed)
  const rowsNow = () => rowsOf(groupNow(form, group, around))
  const old = new Set(rowsNow().map(identityOf))
  const target = { parampath: path, paramrealpath: path }
  const criteria = isBlank(config.LookupParamConfig) ? undefined : lookupCriteria(form, target, around)
  const answer = await getLookUpData(relation.lookupmetadataid, criteria).catch(() => undefined)
  // After a long time, others have had their turn: the group may be filled for a later change.
  await turn.comes()
  const { journal } = form.values
  const [owner, name] = around ? [around.row, lastName(path)] : [form.values, path]
  const isLate = !journal.mayWrite(turn, owner, name)
  if (isLate || !form.isOpen || undoPoint?.isReverted) return false
  const outdated = rowsNow().filter((row) => old.has(identityOf(row)))
  // An empty list is an answer, too.
  if (answer === undefined) {
    if (outdated.length) form.missedRows++
    return false
  }
  journal.noteWritten(turn, owner, name)
  removeRows(form, group, outdated, around, undoPoint)
  const fill = () => {
    const rows = [...asList<Dict>(removeAggregate(answer)), ...rowsNow()]
    putGroup(form, group, withRows(groupNow(form, group, around), rows), around)
  }
  if (undoPoint) undoPoint.during(fill)
  else fill()
  return true
}

/** Fills the row groups that follow the field's value from their lookup lists, unless a script has taken that over. */
export const reloadRelations = async (
  form: FormSession,
  field: FieldMeta,
  turn: Turn,
  row?: RowRef,
  undoPoint?: UndoPoint,
) => {
  const relations = asList<Dict>(field.lookUpRelation)
  if (!relations.length || form.now.relationDtlParamExpression || isIgnored(form, relations)) return
  const groups = relations.map(({ fieldpath }) => rowGroupAt(form.config, fieldpath))
  // A hidden group is filled from the list that the relation names.
  const hasNoList = (group: FieldMeta | undefined, { lookupmetadataid }: Dict) =>
    group && isEmpty(group.lookupmetadataid) && (isOn(group.isshow) || isEmpty(lookupmetadataid))
  if (groups.some((group, at) => hasNoList(group, relations[at]))) return
  // Lookup fields that follow the value ask for their rows themselves.
  if (!groups.some(Boolean)) return
  const fill = async () => {
    let hasNew = false
    for (const [at, relation] of relations.entries()) {
      const group = groups[at]
      if (group && (await fillGroup(form, group, relation, turn, row, undoPoint))) hasNew = true
    }
    return hasNew
  }
  if (await withLoader(turn, fill(), 0)) await rowsArrived(form, turn)
}
