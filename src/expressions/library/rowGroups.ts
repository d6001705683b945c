import { CustomAlert, WidgetModal } from '@/core/dialogs'
import { formValues } from '@/core/formValues'
import { formHost } from '@/core/hosts'
import type { ComboValue, Dict, FieldMeta, ScreenConfig } from '@/core/types'
import {
  deepCopy,
  identityOf,
  idsIn,
  isBlank,
  isEmpty,
  isObject,
  isRecord,
  isRowKey,
  isSaid,
  isSameRow,
  isUnsafeKey,
  lastName,
  lower,
  mergeJsonObjs,
  nextKey,
  ownValuesOf,
  readPath,
  rowsOf,
  withIdentityOf,
} from '@/core/values'
import { getRowItems, getWidgetDV } from '@/themes'
import { copyInto, inRun } from '../interpreter'
import { runLater } from '../runs/later'
import { LoopValues } from '../runs/loopValues'
import { isBeingEdited, type RowRef } from '../runs/rowRef'
import type { ScriptRun } from '../runs/scriptRun'
import type { UndoPoint } from '../runs/undoPoint'
import { callDeclared } from './actions'
import { getcombovalue } from './lookups'
import { isNumber, pairsOf } from './mapping'
import { liveRows, memberOf, withoutPath } from './rows'
import { waits } from './waits'

/** The new row's values; nothing when a source leads through a missing member. */
const newRow = (run: ScriptRun, group: string, mapping: unknown): Dict | undefined => {
  const row: Dict = {}
  for (const [source, target = ''] of pairsOf(mapping)) {
    const point = source.lastIndexOf('.')
    if (point > 0 && !isNumber(source, 'whole') && run.valueAt(source.slice(0, point)) == null) return undefined
    const found = run.valueAt(source)
    const value = found === undefined || (isRecord(found) && isBlank(found)) ? source : found
    const [name, inner, ...deeper] = withoutPath(target, group).split('.')
    if (deeper.length || isUnsafeKey(name)) return undefined
    if (!inner) row[name] = value
    else Object.assign(row, { [name]: { [inner]: String(value) }, filename: String(value) })
  }
  return row
}

const withoutGroup = (column: FieldMeta): FieldMeta => {
  const name = lastName(column.paramrealpath)
  return { ...column, parampath: name, paramrealpath: name }
}

const popupRows = (run: ScriptRun, path: string) => {
  const [group, name] = path.split('.').slice(-2)
  if (!name) return run.data?.[group]
  const row = run.row ?? formValues(run.form.config).pressedRow
  return memberOf(readPath(run.data, group)?.[row?.rowsIndex], name)
}

/** The group's row that is in the row editor: it stands for its old self, or comes behind the others. */
const editedIn = ({ ref, form }: ScriptRun, group: string): RowRef | undefined => {
  for (let own = ref; own; own = own.around)
    for (const each of [own, own.part]) if (each?.group === group && isBeingEdited(each)) return each
  return formHost.editedRow(form.config, group) as RowRef | undefined
}

/** By row in the row editor: the functions that scripts of others have called for it. */
const calledFor = new WeakMap<UndoPoint, Set<string>>()

/** Once the row is given up, it is what it was before: what others work out for all rows is worked out for that, too. */
const callWhenGivenUp = (run: ScriptRun, edited: RowRef, name: string, call: (ofRow: ScriptRun) => unknown) => {
  const { draft, undoPoint } = edited
  if (!undoPoint || undoPoint === run.undoPoint || draft?.isNew) return
  const names = calledFor.get(undoPoint) ?? new Set()
  if (names.has(name)) return
  calledFor.set(undoPoint, names.add(name))
  undoPoint.whenReverted(() => {
    const ofRow = run.withoutTurn().forRow({ ...edited, draft: undefined, undoPoint: undefined })
    if (!run.undoPoint?.isReverted) void runLater(ofRow, () => call(ofRow))
  })
}

export const rowGroups = {
  /** Calls a declared function for each row, the last one first, and ends when all calls have ended. */
  repeatFunction: waits(async (run: ScriptRun, path: string, name: string) => {
    const group = lower(path)
    const declared = run.declared(name)
    const members = run.groupAt(group)
    const edited = editedIn(run, group)
    if (!declared || (isBlank(members) && !edited)) return
    const own = ownValuesOf(members)
    const holder = run.rowAround(group)
    const refs: RowRef[] = Object.keys(members ?? {})
      .filter((key) => isRowKey(key) && isObject(members[key]) && members[key].rowstate !== 'removed')
      .map((key) => {
        // A row takes the group's values where it has none of its own.
        const row = members[key]
        const missing = Object.entries(own).filter(([name]) => isObject(row[name]) || !isSaid(row[name]))
        copyInto(row, mergeJsonObjs(deepCopy(Object.fromEntries(missing)), row))
        const identity = identityOf(row)
        return edited && isSameRow(edited.row, identity) ? edited : { group, row: identity, around: holder }
      })
    if (edited?.draft?.isNew) refs.push(edited)
    const call = (ofRow: ScriptRun) => callDeclared(ofRow, declared, { data: run.data })
    const around = run.ref?.loopValues
    const calls = refs.reverse().map(async (ref) => {
      const loopValues = { fields: new LoopValues(around?.fields), variables: new LoopValues(around?.variables) }
      const ofRow = run.forRow({ ...ref, loopValues })
      await inRun(ofRow, () => call(ofRow))
      await ofRow.settle()
    })
    if (edited) callWhenGivenUp(run, edited, name, call)
    await Promise.all(calls)
  }),

  addrowmobile: (run: ScriptRun, path: string, mapping: unknown) => {
    const group = lower(path)
    const row = newRow(run, group, mapping)
    if (!row) return
    if (isBlank(run.groupAt(group))) run.put(group, {})
    run.put(`${group}.${nextKey(run.groupAt(group))}`, row)
    run.noteAdded(group, row)
  },

  showRowsPopup: (run: ScriptRun, path: string, rows: unknown, kind: string) => {
    if (!path) return WidgetModal.show(liveRows(rows), kind)
    const { config } = run.form
    const field = run.form.field(path)!
    const widget = getWidgetDV(field.jsonConfig?.widget?.widgetCode || field.dtlthemecode, field)
    const columns = getRowItems(field, config.attrLink as FieldMeta[], config)
    // On a screen of their own the rows are no part of the form, nor are their fields.
    const ShowColumn = ['popup', 'other'].includes(kind) ? columns.map(withoutGroup) : columns
    const shown: ScreenConfig = { ShowColumn, isDataView: '1', jsonConfig: {}, widget }
    const data = liveRows(popupRows(run, lower(path)))
    if (!data.length) CustomAlert.show({ message: 'warning', messageTitle: 'noData' })
    else WidgetModal.show(data, kind, { configAndData: { config: shown, data }, dtlConfig: field, mainConfig: config })
  },

  /**
   * Turns the ids of multi-select fields into rows. Rows that the server knows stay, to be removed there; a new record has
   * none of its own yet.
   */
  transferSplitValueToDtlFunction: (run: ScriptRun, paths: string | string[], path: string, name: string) => {
    const [group, column] = [lower(path), lower(name)]
    const headers = String(paths).toLowerCase().split(',')
    const isNew = formValues(run.form.config).isNewRecord()
    const old = rowsOf(run.groupAt(group))
    const own = ownValuesOf(run.groupAt(group))
    for (const header of headers) delete own[`${header}combo`]
    const chosen = headers.flatMap((header) => idsIn(run.valueAt(header)))
    const rows = chosen.map((id) => {
      const before = old.find((row) => String(row[column]) === id) ?? { [column]: id }
      const { rowstate, ...known } = before
      return withIdentityOf(before, { ...own, ...known, ...(rowstate && rowstate !== 'removed' && { rowstate }) })
    })
    const isKnown = (row: Dict) => !isNew && (!isEmpty(row.id) || !!identityOf(row).saved)
    const removed = old.filter((row) => !isEmpty(row[column]) && isKnown(row) && !chosen.includes(String(row[column])))
    run.put(group, [...rows, ...removed.map((row) => withIdentityOf(row, { ...row, rowstate: 'removed' }))])
  },

  /** Joins a column of the rows into a header field; into a lookup field with the chosen rows. */
  transferSplitValueToHdrFunction: waits(
    async (run: ScriptRun, columnPath: string, path: string, headerPath: string) => {
      const column = lower(columnPath).split('.')[1]
      const header = lower(headerPath)
      const values = liveRows(run.valueAt(lower(path))).map((row) => row[column])
      const field = run.form.lookupField(header)
      if (!field) {
        if (values.length) run.put(header, values.join(','))
        return
      }
      const combos = new Map<unknown, ComboValue>()
      for (const value of values.filter((each) => !isEmpty(each))) {
        const combo = await run.ask(getcombovalue(run, value, field))
        if (combo && !combos.has(combo.id)) combos.set(combo.id, combo)
      }
      if (!combos.size) return
      run.put(header, [...combos.keys()].join(','))
      run.put(`${header}combo`, [...combos.values()])
    },
  ),

  removeDuplicateRows: (run: ScriptRun, path: string, name: string) => {
    const rows = rowsOf(run.groupAt(lower(path)))
    // No row has a column that is written in other letters: all would count as one.
    const key = rows.some((row) => Object.hasOwn(row, name)) ? name : lower(name)
    const values: unknown[] = []
    const kept = rows.filter((row) => {
      if (!liveRows([row]).length) return true
      // biome-ignore lint/suspicious/noDoubleEquals: the number 5 and the text "5" are one value here
      const isDouble = values.some((value) => value == row[key])
      if (!isDouble) values.push(row[key])
      return !isDouble
    })
    if (rows.length) run.put(lower(path), kept)
  },
}
