import { LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isBlank, isEmpty, readPath, removeAggregate, writePath } from '@/core/values'
import { getLookUpData } from '@/session'
import { isOpenForm } from './formState'
import { lookupCriteria } from './lookups/criteria'
import { publishData } from './publish'
import { noteRemoved } from './rows/removed'
import { ownValuesOf, rowGroupAt, rowsOf, withRows } from './rows/rowGroup'

const lower = (text: unknown) => String(text ?? '').toLowerCase()

const isIgnored = (relations: Dict[]) =>
  asList<FieldMeta>(globValue.ignoreRelationDtlPaths).some((field) =>
    relations.some(({ parampath }) => lower(parampath) === lower(field.paramrealpath)),
  )

/** Fills the row groups that follow the field's value from their lookup lists, unless a script has taken that over. */
export const reloadRelations = async (field: FieldMeta) => {
  const relations = asList<Dict>(field.lookUpRelation)
  if (!relations.length || globValue.relationDtlParamExpression || isIgnored(relations)) return
  const config = globValue.mainConfig!
  const groups = relations.map(({ fieldpath }) => rowGroupAt(config, fieldpath))
  if (groups.some((group) => group && isEmpty(group.lookupmetadataid))) return
  // Lookup fields that follow the value ask for their rows themselves.
  const targets = relations.filter((_, at) => groups[at])
  if (!targets.length) return
  LoaderModal.show()
  try {
    for (const { fieldpath, lookupmetadataid } of targets) {
      const path = lower(fieldpath)
      const target = { parampath: path, paramrealpath: path }
      const criteria = isBlank(config.LookupParamConfig) ? undefined : lookupCriteria(target)
      const answer = await getLookUpData(lookupmetadataid, criteria).catch(() => undefined)
      if (!isOpenForm(config)) return
      if (!answer) continue
      const rows = asList<Dict>(removeAggregate(answer))
      const before = readPath(globValue.data, path)
      noteRemoved(path, rowsOf(before))
      writePath(globValue.data, path, withRows(ownValuesOf(before), rows))
    }
    publishData()
  } finally {
    LoaderModal.hide()
  }
}
