import { AppStore, updateFloatButton } from '@/core/store'
import type { FieldMeta } from '@/core/types'
import { asList, identityOf, type RowIdentity, readPath, writePath } from '@/core/values'
import { nameField } from '../fieldNames'
import { meanRow } from '../rowMeant'
import type { ScriptRun } from '../runs/scriptRun'
import { drawable } from './messages'
import { liveRows, numberedRow } from './rows'

/** Some texts hand in the state, which the run knows. */
const withoutState = (given: unknown[]) => (typeof given[0] === 'object' ? given.slice(1) : given)

const showSaveButton = (run: ScriptRun, kind: unknown, isShown: boolean) => {
  if (kind === 'save') run.form.state.saveBtnHide = !isShown
}

const showTabAt = (run: ScriptRun, index: number, how: 'show' | 'hide') => {
  const path = asList<FieldMeta>(run.form.config.groupNames)[index]?.paramrealpath
  if (path) writePath(run.form.state, `${path.toLowerCase()}hideShow`, how)
}

/** The row that the script has just added, or the one in which something has happened, or the first. */
const rowToEnter = (run: ScriptRun, group: string): RowIdentity | undefined => {
  const added = run.addedTo(group)
  if (added) return identityOf(added)
  let { ref } = run
  while (ref && ref.group !== group) ref = ref.around
  if (ref) return ref.row
  const [first] = liveRows(run.groupAt(group))
  return first && identityOf(first)
}

export const fieldStateFunctions = {
  hideButton: (run: ScriptRun, kind: string) => showSaveButton(run, kind, false),
  showButton: (run: ScriptRun, kind: string) => showSaveButton(run, kind, true),
  renameButton: (run: ScriptRun, ...given: unknown[]) => {
    const [kind, name] = withoutState(given)
    const label = drawable(name)
    if (kind === 'save') run.form.state.saveBtnName = label
    if (kind === 'savePrint') run.form.state.savePrintBtnName = label
  },

  hideTab: (run: ScriptRun, index: number) => showTabAt(run, index, 'hide'),
  showTab: (run: ScriptRun, index: number) => showTabAt(run, index, 'show'),
  activeTab: (run: ScriptRun, index: number | string) => {
    run.form.now.processSelectedTab = Number(index)
  },

  kpiDetailButton: (run: ScriptRun, path: string) => {
    writePath(run.form.state, `${path.toLowerCase()}function`, () => run.read('showKpi', 'call')('2'))
  },

  ignoreHdrDtlAutoChange: (run: ScriptRun, names: string) => {
    const wanted = names.split(',').map((name) => name.trim().toLowerCase())
    run.form.now.ignoreRelationDtlPaths = asList<FieldMeta>(run.form.config.attrLink as FieldMeta[]).filter((field) =>
      wanted.includes(String(field.paramrealpath)),
    )
  },

  detailActionCriteria: (run: ScriptRun, _: unknown, __: unknown, mode: string) => {
    if (mode === 'hide' && run.form.values.isScreen) AppStore.dispatch(updateFloatButton(undefined))
  },

  changeLabelName: (run: ScriptRun, path: string, label: string) => {
    const labelname = drawable(label) as string
    const wanted = String(path ?? '')
      .replace(/\[[^[\]]*\]/g, '')
      .toLowerCase()
    if (!wanted) return
    for (const field of asList<FieldMeta>(run.form.config.showFields as FieldMeta[])) {
      if (field.paramrealpath?.toLowerCase() === wanted) field.labelname = labelname
    }
    nameField(run.form.config, wanted, labelname)
  },

  focusMobile: (run: ScriptRun, path: string) => {
    const column = run.form.field(path)?.paramrealpath?.toLowerCase()
    if (!column) return
    writePath(run.form.state, `${column}.focus`, true)
    const end = column.lastIndexOf('.')
    const named = numberedRow(run, path.toLowerCase())
    const row = named ? identityOf(named) : end < 0 ? undefined : rowToEnter(run, column.slice(0, end))
    meanRow(readPath(run.form.state, column), row)
  },
}
