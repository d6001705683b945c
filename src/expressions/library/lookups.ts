import { LoaderModal } from '@/core/dialogs'
import { formHost } from '@/core/hosts'
import { currentRouteName } from '@/core/navigationRef'
import { serverDataChecked } from '@/core/request'
import type { ComboValue, Dict, FieldMeta } from '@/core/types'
import {
  asList,
  equals,
  groupOf,
  identityOf,
  isBlank,
  isChoiceOf,
  isEmpty,
  isSaid,
  lower,
  objectToArrayWithoutKey,
  readJson,
  readPath,
  removeAggregate,
  rowsOf,
} from '@/core/values'
import { getLookUpData } from '@/session'
import type { ScriptRun } from '../runs/scriptRun'
import { findChosenRow } from '../runs/writes'
import { flat, mapped } from './mapping'
import { memberOf } from './rows'
import { waits } from './waits'

/** A held row may have been kept as text. */
const asRow = (row: unknown): Dict | undefined => (typeof row === 'string' ? readJson(row) : (row as Dict | undefined))

const heldRow = ({ record, name }: { record: any; name: string }): Dict | undefined => {
  const combo = record[`${name}combo`]
  if (combo === undefined) return asRow(record[name].rowdata)
  return combo?.isOutdated || !isChoiceOf(combo, record[name]) ? undefined : asRow(combo.rowdata)
}

/** A path of a group means the run's own row; without one that in the row editor, as long as that is open. */
const locate = (run: ScriptRun, path: string) => {
  const point = path.lastIndexOf('.')
  for (let ref = run.ref; ref; ref = ref.around) if (ref.group === path.slice(0, point)) return run.locate(path)
  const edited = point > 0 && currentRouteName() === 'AddRows' && run.form.now.modalData
  const record = edited ? readPath(edited, path.slice(0, point)) : undefined
  return record ? { record, name: path.slice(point + 1) } : run.locate(path)
}

const columnOf = (row: Dict | undefined, column: string) => {
  const own = memberOf(row, column)
  // Servers that write numbers have a choice 0, too.
  if (own || own === 0) return own
  return isEmpty(row?.rowdata) ? '' : memberOf(asRow(row!.rowdata), column)
}

export const getcombovalue = async (_run: unknown, value: any, field: FieldMeta): Promise<ComboValue | undefined> => {
  if (!isEmpty(value?.id)) return value
  try {
    const rows = await serverDataChecked('PL_MDVIEW_004', {
      criteria: { [field.valuefield!]: equals(value) },
      systemmetagroupid: field.lookupmetadataid,
      ignorePermission: '1',
    })
    const [rowdata] = objectToArrayWithoutKey<Dict>(rows)!
    return {
      name: memberOf(rowdata, lower(field.displayfield)),
      id: memberOf(rowdata, lower(field.valuefield)),
      rowdata,
    }
  } catch {
    return undefined
  }
}

export const lookups = {
  getLookupFieldValue: waits(async (run: ScriptRun, path: string, column: string) => {
    try {
      const wanted = path.toLowerCase()
      const field = run.form.choiceField(wanted)
      const { record, name } = locate(run, wanted)
      if (isBlank(heldRow({ record, name })) && isSaid(record[name])) {
        if (!field) return 0
        await findChosenRow(run, field, name, () => locate(run, wanted).record)
        if (isBlank(heldRow(locate(run, wanted)))) return 0
      }
      return columnOf(heldRow(locate(run, wanted)), lower(column))
    } catch {
      return 0
    }
  }),

  getLookupFieldMultiValue: (run: ScriptRun, path: string, column: string, separator = ',') => {
    const chosen = run.valueAt(`${path.toLowerCase()}combo`)
    if (!Array.isArray(chosen)) return ''
    const rows = chosen.map(({ rowdata }) => asRow(rowdata)).filter((row) => !isBlank(row))
    return rows
      .map((row) => `${memberOf(row, lower(column)) ?? ''}${separator}`)
      .join('')
      .slice(0, -1)
  },

  getLookupRowIndex: waits(async (run: ScriptRun, path: string, rowNumber: number) => {
    const wanted = path.toLowerCase()
    const field = run.form.lookupField(wanted)
    if (field)
      await findChosenRow(run, field, run.locate(wanted).name, () => run.locate(wanted).record, Number(rowNumber))
  }),

  setlookupcriteria: (run: ScriptRun, path: string, mapping: string) => {
    const pairs = mapped(run, mapping, { number: 'leading', dotted: 'path', strict: true })
    if (pairs.length) run.setState(`${path.toLowerCase()}lookupCriteria`, flat(pairs))
  },

  getcombovalue: waits(getcombovalue),

  callHdrDtlRelation: waits(async (run: ScriptRun, path: string) => {
    const wanted = path.toLowerCase()
    const fields = asList<FieldMeta>(run.form.config.attrLink as FieldMeta[])
    const field = fields.filter(({ paramrealpath }) => paramrealpath === wanted).pop()
    if (!field?.lookupmetadataid) return
    run.form.now.ignoreRelationDtlPaths = null
    const criteria = isBlank(run.form.config.LookupParamConfig)
      ? undefined
      : formHost.lookupCriteria(field, run.form.config)
    const old = new Set(rowsOf(run.groupAt(wanted)).map(identityOf))
    try {
      const rows = await getLookUpData(field.lookupmetadataid, criteria)
      if (rows === undefined) return
      // The user may have added rows meanwhile.
      const added = rowsOf(run.groupAt(wanted)).filter((row) => !old.has(identityOf(row)))
      const found = removeAggregate(rows ?? {})
      run.put(wanted, added.length ? groupOf([...rowsOf(found), ...added]) : found)
    } finally {
      LoaderModal.hide()
      run.form.now.relationDtlParamExpression = true
    }
  }),
}
