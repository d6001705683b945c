import { url } from '@/core/config'
import { sameWork } from '@/core/order'
import { serverData } from '@/core/request'
import type { Dict } from '@/core/types'
import { deepCopy, firstRecord, isBlank, isEmpty, lower, readPath } from '@/core/values'
import { getConfigValue, getDataViewData, noSuchMetadata, pushChannel } from '@/session'
import { recordBehind } from '../runs/drafts'
import type { ScriptRun } from '../runs/scriptRun'
import { fillAnew, noteStored } from './fillers'
import { asCriteria, flat, mapped, nested, pairsOf, type SourceRules } from './mapping'
import { memberOf } from './rows'
import { viewIdOf } from './viewIds'
import { waits } from './waits'

const itself = (source: string) => source

const rules: Record<string, SourceRules> = {
  command: { number: 'leading', dotted: 'path', otherwise: itself, dropsNull: true },
  parameters: { number: 'leading', dotted: 'path', strict: true },
  view: { dotted: 'selectedRow', otherwise: itself, otherwiseColumn: itself },
}

/** A lookup field that is sent goes as the id of its chosen row, or of each; false when one has none. */
const takeChosenRows = (run: ScriptRun, targets: string[]) =>
  targets.every((target) => {
    const combo = run.data?.[`${target}combo`]
    if (!isBlank(combo)) run.put(target, Array.isArray(combo) ? combo.map(({ id }) => id).join(',') : combo.id)
    return !isBlank(combo)
  })

const onlyReads = (command: string) => command.endsWith('_004')

const questions = sameWork<string, Awaited<ReturnType<typeof serverData>>>()

/**
 * Scripts also add and change records. Only commands that read may be sent again on the way, and are sent once when the
 * scripts of many rows ask the same.
 */
const send = (command: string, parameters: Dict) => {
  if (!onlyReads(command)) return serverData(command, parameters, undefined, { once: true, keepsHoles: true })
  const question = JSON.stringify([command, parameters])
  const isAsked = questions.isRunning(question)
  const answer = questions.run(question, () => serverData(command, parameters, undefined, { keepsHoles: true }))
  return isAsked ? answer.then(deepCopy) : answer
}

/** Sends a command and gives its whole answer; nothing when there is nothing to send or the call fails. */
const ask = async (run: ScriptRun, command: string, mapping: string): Promise<Dict | undefined> => {
  // Other values can go under the name of such a field: a row's item, where the form has one of its own.
  const chosen = pairsOf(mapping)
    .filter(([source, target]) => source === target && run.form.field(target)?.lookuptype === 'combo')
    .map(([, target]) => target)
  if (!takeChosenRows(run, chosen)) return undefined
  const pairs = mapped(run, mapping, rules.command)
  if (!pairs.length && !chosen.length) return undefined
  const answer = await send(command, nested(pairs)).catch(() => undefined)
  return answer?.response.status === 'success' && answer.response.result != null ? answer.response : undefined
}

export const commands = {
  runprocessvalue: waits(async (run: ScriptRun, command: string, mapping: string, key: string) => {
    const response = await ask(run, command, mapping)
    if (run.ref && !onlyReads(command)) noteStored(run.form.config, run.ref, firstRecord(response?.result)?.id)
    const value = key && (memberOf(response?.result, key) || memberOf(response?.result, lower(key)))
    return value || (key === 'execprocess' && response) || ''
  }),
  execProcess: waits(async (run: ScriptRun, command: string, mapping: string) => {
    const response = await ask(run, command, mapping)
    fillAnew(run.form.config)
    return response ?? ''
  }),

  getprocessparam: waits(async (run: ScriptRun, command: string, mapping: string) => {
    const { response } = await send(command, flat(mapped(run, mapping, rules.parameters)))
    return response.status === 'success' ? response.result : ''
  }),

  getIndicatorParam: waits(async (run: ScriptRun, indicatorId: string, mapping: string, given?: Dict) => {
    const isOther = given && recordBehind(given) !== run.data
    const source = isOther ? { valueAt: (path: string) => readPath(given, path), selectedRow: undefined } : run
    const parameters = { indicatorId, ...flat(mapped(source, mapping, rules.parameters)) }
    const { response } = await serverData('kpiIndicatorGetData', parameters, url.kpiServerUrl, { keepsHoles: true })
    return response.status === 'success' ? response.result : ''
  }),

  getdataviewparam: waits(async (run: ScriptRun, code: string, mapping: string) => {
    const criteria = asCriteria(mapped(run, mapping, rules.view))
    const id = await viewIdOf(run, code)
    if (id === noSuchMetadata) throw new Error(noSuchMetadata)
    const rows = await getDataViewData(id, criteria, { ignorePermission: true })
    return Array.isArray(rows) && !isEmpty(rows) ? rows[0] : ''
  }),

  getConfigValue: waits((_run: ScriptRun, code: string) => getConfigValue(code)),

  sendSocket: (run: ScriptRun, type: string, innerType: string, mapping: string) => {
    if (!mapping) return
    const pairs = mapped(run, mapping, rules.command)
    if (!pushChannel.socket) throw new Error('The push channel is not open')
    pushChannel.socket.send(JSON.stringify({ type, data: { type: innerType, data: pairs.length ? flat(pairs) : '' } }))
  },
}
