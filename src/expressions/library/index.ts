import type { Dict } from '@/core/types'
import { isBlank, isEmpty, isObject, isRecord, isString, objectToArray, objectToArrayWithoutKey } from '@/core/values'
import { current, offer, offerLight } from '../interpreter'
import type { ScriptRun } from '../runs/scriptRun'
import { checkDisabled, checkIsShow } from '../state'
import { actions } from './actions'
import { commands } from './commands'
import { copiesForRows, fieldsInRows, forEachRow } from './costs'
import { deviceFunctions } from './device'
import { fieldStateFunctions } from './fieldState'
import { fillers } from './fillers'
import { lookups } from './lookups'
import { messages } from './messages'
import { navigation } from './navigation'
import { rowGroups } from './rowGroups'
import { rowFunctions } from './rows'
import { totals } from './totals'
import { HelperFunctions, utilities } from './utilities'
import { valueFunctions } from './values'

/** A function that works on the form whose script calls it. */
type FormFunction = (run: ScriptRun, ...args: any[]) => unknown

/** They hand on whatever they are given, to functions of the script itself or into a form. */
const handOn = ['runExpressionLocalFunction', 'setTimeout', 'setkpival']

/** The functions that `waits` marks. */
export const waitingNames: string[] = []
const noteWaiting = (names: Dict) => {
  waitingNames.push(...Object.keys(names).filter((name) => names[name].waits))
  return names
}

const forCaller = (names: Dict<FormFunction | object>, asksServer = false): Dict =>
  Object.fromEntries(
    Object.entries(noteWaiting(names)).map(([name, value]) => {
      if (typeof value !== 'function') return [name, value]
      const work = (...args: unknown[]) => {
        const run = current as ScriptRun
        const result = run.form.expect((value as FormFunction)(run, ...args))
        return asksServer && result instanceof Promise ? run.ask(result) : result
      }
      return [name, offer(work, { givesOwn: true, takesFiles: handOn.includes(name) })]
    }),
  )

// Scripts ask these of whole row groups, again and again.
for (const light of [utilities.isEmpty, isBlank, isEmpty, isObject, isString, checkIsShow, checkDisabled])
  offerLight(light)
for (const light of [objectToArray, objectToArrayWithoutKey]) offerLight(light)

const { replaceAll, strIreplace, isBase64, isJsonString, jsonParser, checkHtml, htmlDecode } = HelperFunctions
const { stringToBase64, _base64ToArrayBuffer, getImageUrl, setLocalStorage } = HelperFunctions
const ofText = [replaceAll, strIreplace, isBase64, isJsonString, jsonParser, checkHtml, htmlDecode, setLocalStorage]
for (const ofFiles of [...ofText, stringToBase64, _base64ToArrayBuffer, getImageUrl])
  offer(ofFiles, { takesFiles: true })

const { dateRange, searchJsonValue, searchJsonValueGet, setRowsDefualtValue, getobjectValues } = HelperFunctions
for (const ofRows of [dateRange, searchJsonValue, searchJsonValueGet]) offer(ofRows, { costs: forEachRow })
for (const ofGroups of [setRowsDefualtValue, getobjectValues]) offer(ofGroups, { costs: copiesForRows })
offer(utilities.createProcessInputJson, { costs: fieldsInRows })

/** Functions and records of them, as scripts get them. */
const offered = (names: Dict): Dict =>
  Object.fromEntries(
    Object.entries(names).map(([name, value]) => [
      name,
      typeof value === 'function' ? offer(value) : isRecord(value) ? Object.freeze(offered(value)) : value,
    ]),
  )

/** Everything that scripts of forms can call, by name. */
export const library: Dict = offered({
  ...utilities,
  ...noteWaiting(valueFunctions),
  ...forCaller(deviceFunctions),
  // What waits for the user, or runs scripts that may, must not hold up other changes of the form.
  ...forCaller({ ...commands, ...fillers, ...lookups }, true),
  ...forCaller({
    ...actions,
    ...fieldStateFunctions,
    ...messages,
    ...navigation,
    ...rowGroups,
    ...rowFunctions,
    ...totals,
  }),
})

/** Other names under which texts know them. */
const spellings = {
  setlocal: 'setLocalStorage',
  getlocal: 'getLocalStorage',
  isemptyexp: 'isEmpty',
  thisClickButton: 'clickButton',
}
for (const [other, name] of Object.entries(spellings)) library[other] = library[name]

/** Functions that take a column of a row group, in brackets like a value. */
export const columnNames = Object.keys(totals)

/** Functions that are told which field they get the value of. */
export const fieldNames = ['isempty', 'isemptyexp']

/** Adds what rooms above offer to scripts: functions, which get the calling run first, and records of them. */
export const addScriptNames = (names: Dict<FormFunction | object>, asksServer = false) => {
  Object.assign(library, offered(forCaller(names, asksServer)))
  // Scripts must not change the library for others.
  library.ExpressionFuntions = Object.freeze({ ...library })
}
addScriptNames({ HelperFunctions })
