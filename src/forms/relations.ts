import { LoaderModal } from '@/core/dialogs'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isBlank, isEmpty, lower, removeAggregate } from '@/core/values'
import { getLookUpData } from '@/session'
import { lookupCriteria } from './lookups/criteria'
import { publishData } from './publish'
import { appended, rowGroupAt, rowsOf } from './rowGroup'
import { groupNow, putGroup, takeOut } from './rows/openGroups'
import type { FormSession } from './session'

const isIgnored = ({ now }: FormSession, relations: Dict[]) =>
  asList<FieldMeta>(now.ignoreRelationDtlPaths).some((field) =>
    relations.some(({ parampath }) => lower(parampath) === lower(field.paramrealpath)),
  )

/** Fills the row groups that follow the field's value from their lookup lists, unless a script has taken that over. */
export const reloadRelations = async (form: FormSession, field: FieldMeta) => {
  const relations = asList<Dict>(field.lookUpRelation)
  if (!relations.length || form.now.relationDtlParamExpression || isIgnored(form, relations)) return
  const { config } = form
  const groups = relations.map(({ fieldpath }) => rowGroupAt(config, fieldpath))
  if (groups.some((group) => group && isEmpty(group.lookupmetadataid))) return
  // Lookup fields that follow the value ask for their rows themselves.
  const targets = relations.filter((_, at) => groups[at])
  if (!targets.length) return
  const question = ++lastQuestion
  LoaderModal.show()
  try {
    for (const { fieldpath, lookupmetadataid } of targets) {
      const group = rowGroupAt(config, fieldpath)!
      const path = lower(fieldpath)
      const target = { parampath: path, paramrealpath: path }
      latest.set(group, question)
      const criteria = isBlank(config.LookupParamConfig) ? undefined : lookupCriteria(form, target)
      const answer = await getLookUpData(lookupmetadataid, criteria).catch(() => undefined)
      if (!form.isOpen) return
      // The field has another value by now, whose rows may be there already.
      if (!answer || latest.get(group) !== question) continue
      takeOut(form, group, rowsOf(groupNow(form, group)))
      putGroup(form, group, appended(groupNow(form, group), ...asList<Dict>(removeAggregate(answer))))
    }
    publishData(form)
  } finally {
    LoaderModal.hide()
  }
}

let lastQuestion = 0
/** Which question for the rows of a group came last. */
const latest = new WeakMap<FieldMeta, number>()
