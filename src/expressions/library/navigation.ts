import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { CustomAlert } from '@/core/dialogs'
import { getDefaultValue } from '@/core/display'
import { navigator } from '@/core/hosts'
import type { Dict, MenuItem } from '@/core/types'
import { wordEnded } from '@/core/ui'
import { isBlank } from '@/core/values'
import { getFunctionMetaDataId, noSuchMetadata } from '@/session'
import { runAfter } from '../runs/later'
import type { ScriptRun } from '../runs/scriptRun'
import { asCriteria, flat, mapped, nested, type SourceRules } from './mapping'

/** A text that names no value: a number, a quoted text, or just itself. */
const literal = (source: string) => {
  if (source.trim() !== '' && !Number.isNaN(Number(source))) return Number(source)
  return /^'.*'$/.test(source) ? source.slice(1, -1) : source
}

const itself = (source: string) => source

const rules: Record<string, SourceRules> = {
  process: { dotted: 'selectedRow', otherwise: literal, unchanged: 'record', dropsNull: true },
  processWithDefaults: { dotted: 'selectedRow', otherwise: (macro) => getDefaultValue(macro), dropsNull: true },
  view: { number: 'whole', asNumber: true, emptyIsZero: true, dotted: 'selectedRow' },
  workspace: { number: 'whole', emptyIsZero: true, dotted: 'selectedRow' },
  indicator: { dotted: 'dropped', otherwise: itself, dropsNull: true },
}

const isMissing = (id: unknown) => isBlank(id) || id === noSuchMetadata

/**
 * Opens a screen by its code. The script goes on meanwhile, so a save learns at once that its form will be left; when
 * the user has gone elsewhere by the time the code is found, or the script wants to open another, nothing opens.
 */
const openByCode = async (
  run: ScriptRun,
  code: string,
  item: (id: string) => MenuItem,
  ...given: [Dict?, string?, Dict?]
) => {
  markOpening(run)
  const isWanted = run.form.values.openings.ask()
  const id = await getFunctionMetaDataId(code)
  await wordEnded()
  if (!isWanted()) return
  if (isMissing(id)) CustomAlert.show({ message: noSuchMetadata, messageTitle: 'error' })
  else {
    const open = () => {
      markOpening(run)
      if (run.form.values.leads) navigator.open(item(id), ...given)
    }
    // The script may have gone on to save its form.
    if (run.mayLeave) open()
    else run.form.whenSaved(open)
  }
}

const markOpening = (run: ScriptRun) => {
  const { now } = run.form
  if (now.afterSaveExpressionWorking) now.afterSaveNavigated = true
}

/** The request layer has told the user why. */
const quietly = (opening: Promise<unknown>) => {
  opening.catch(() => {})
}

const openIndicator = (run: ScriptRun, id: string, item: MenuItem, ...given: [Dict?, string?, Dict?]) => {
  markOpening(run)
  run.leads()
  navigator.open({ ...item, actionmetadataid: id, srcindicatorid: id, actiontype: 'dataStandart' }, ...given)
}

const indicatorValues = (run: ScriptRun, mapping: unknown) => flat(mapped(run, mapping, rules.indicator))

const callDataView = (run: ScriptRun, code: string, mapping?: string) => {
  markOpening(run)
  const isWanted = run.form.values.openings.ask()
  const open = () => {
    if (!isWanted()) return
    const stateCriteria = asCriteria(mapped(run, mapping, rules.view))
    const item = (id: string) => ({ actionmetadataid: id, actionmetatypeid: ACTION_TYPE_ID.DATAVIEW, title: '' })
    if (run.form.values.leads) quietly(openByCode(run, code, item, { stateCriteria }))
  }
  runAfter(run, open, 500)
}

const callIndicator = (run: ScriptRun, id: string, mapping?: string) =>
  openIndicator(run, id, { actionmetatypeid: ACTION_TYPE_ID.BUSINESS_GLOSSARY }, {}, '', indicatorValues(run, mapping))

const opening = {
  callProcess: (run: ScriptRun, code: string, mapping: string) => {
    const given = nested(mapped(run, mapping, rules.process))
    // What the record is read by, where there is one.
    const asked = nested(mapped(run, mapping, { ...rules.process, unchanged: 'question' }))
    const { metadataid } = run.form.config
    const item = (actionmetadataid: string) => ({
      actionmetadataid,
      actionmetatypeid: ACTION_TYPE_ID.PROCESS,
      metadataid,
    })
    quietly(openByCode(run, code, item, isBlank(given) ? undefined : given, '', asked))
  },

  callProcessDefaultGet: (run: ScriptRun, code: string, mapping: string) => {
    const given = flat(mapped(run, mapping, rules.processWithDefaults))
    const item = (id: string) => ({ actionmetadataid: id, actionmetatypeid: ACTION_TYPE_ID.PROCESS })
    quietly(openByCode(run, code, item, given, '', { ...given }))
  },

  callPage: (run: ScriptRun, code: string) => {
    const item = (id: string) => ({
      actionmetadataid: id,
      metadataid: id,
      actionmetatypeid: ACTION_TYPE_ID.PAGE,
      code,
    })
    quietly(openByCode(run, code, item))
  },

  callDataView,

  callworkspace: (run: ScriptRun, code: string, mapping?: string) => {
    const json = flat(mapped(run, mapping, rules.workspace))
    const item = (id: string) => ({ actionmetadataid: id, actionmetatypeid: ACTION_TYPE_ID.WORKSPACE, json })
    // The tabs take what they are narrowed to from the record with which a screen is opened.
    quietly(openByCode(run, code, item, json))
  },

  callIndicator,
  callIndicatorProcess: (run: ScriptRun, id: string, mapping?: string) =>
    openIndicator(
      run,
      id,
      {
        actionmetatypeid: ACTION_TYPE_ID.DATASTANDART_PROCESS,
        config: { indicatorid: 'crud' },
        methodname: 'process',
      },
      indicatorValues(run, mapping),
    ),
  callVlChecklistMenuMeta: (run: ScriptRun, code: string) => callDataView(run, code),
  callVlChecklistMenuIndicator: (run: ScriptRun, id: string) => callIndicator(run, id),
}

/** A script that saves its form and opens another leads on when the record is there. */
const afterSave =
  (open: (run: ScriptRun, ...given: any[]) => void) =>
  (run: ScriptRun, ...given: unknown[]) =>
    run.leadOn(() => open(run, ...given))

export const navigation = {
  ...Object.fromEntries(Object.entries(opening).map(([name, open]) => [name, afterSave(open)])),

  backScreenMobile: (run: ScriptRun) => {
    const back = () => {
      if (!run.form.values.leads || !navigator.screenBelow(2)) return
      run.leads()
      run.form.values.goBack()
    }
    run.leadBack(back)
  },
  refreshwillback: (run: ScriptRun) => {
    run.form.now.refreshwillback = '1'
  },
  disableBackRefreshAfterSave: (run: ScriptRun) => {
    run.form.now.disableBackRefreshAfterSave = true
  },

  getOpenParam: (run: ScriptRun, name: string) => {
    const status = run.data?.setrowwfmstatus
    const wanted = name.toLowerCase()
    if (wanted === 'isworkflow') return !isBlank(status)
    if (wanted === 'wfmstatusid' || wanted === 'wfmstatuscode') return status?.[wanted]
    const below = navigator.screenBelow()?.mainConfig
    if (name === 'code') return below?.mainMetaDataCode
    return name === 'metadataid' ? (below?.mainMetaDataid ?? below?.metadataid) : ''
  },
}
