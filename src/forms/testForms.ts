import { AppState } from 'react-native'
import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { type GlobValue, globValue, setGlobValue } from '@/core/globValue'
import { installHosts, type Navigator } from '@/core/hosts'
import { installEffects } from '@/core/request'
import { newScreenTicket } from '@/core/screenTicket'
import { setLoginUserInfo } from '@/core/sessionUser'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, FieldMeta, MenuItem, ScreenLoad } from '@/core/types'
import { endSession, requestEffects } from '@/session/end'
import { commandServer, success } from '@/session/testServer'
import { formPlace, openFormHost, runProcess, screenForm } from '.'
import { keepForRest, resumeForm } from './keptForm'

/** A field as metadata describes it; "dtl.qty" is one of a group. */
export const field = (paramrealpath: string, more: FieldMeta = {}): FieldMeta => ({
  id: paramrealpath,
  paramrealpath,
  parampath: paramrealpath,
  paramname: paramrealpath.split('.').at(-1),
  labelname: paramrealpath,
  datatype: 'string',
  lookuptype: '',
  isshow: '1',
  ...more,
})
export const rowsGroup = (path: string, more: FieldMeta = {}) =>
  field(path, { datatype: 'group', recordtype: 'rows', ...more })
export const lookup = (path: string, more: FieldMeta = {}) =>
  field(path, { lookuptype: 'combo', lookupmetadataid: 'list', valuefield: 'ID', displayfield: 'NAME', ...more })

const metadata = (fields: FieldMeta[], more: Dict): Dict => ({
  metadataid: '1',
  metadatacode: 'SAVE_001',
  processname: 'Form',
  actiontype: 'insert',
  meta_process_param_attr_link_mobile: Object.fromEntries(
    fields.map((one, at) => [at, { ordernumber: String(at + 1), ...one }]),
  ),
  ...more,
})

const wanted = (criteria: Dict = {}) => Object.values(criteria).flatMap((each) => Object.values<Dict>(each))

/** For tests: forms that open like in the app, from metadata that the test gives, and a server that notes what it gets. */
export const testForms = async () => {
  const server = await commandServer()
  Object.assign(url, { serverUrl: `${server.origin}/runJsonz`, kpiServerUrl: '' })
  installEffects(requestEffects)
  const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  const navigator = {
    open: jest.fn(),
    back: jest.fn(),
    screenBelow: jest.fn((_steps?: number): Dict | undefined => undefined),
  }
  installHosts({ navigator: navigator as unknown as Navigator, formHost: openFormHost })

  /** What the shell does with a load. */
  const show = async (load: ScreenLoad | undefined) => {
    if (!load) return undefined
    AppStore.dispatch(setConfigExpression({ config: load.config, expression: load.expression }))
    AppStore.dispatch(setMainData('', load.data))
    // Whatever waits for the form to be there starts now.
    await new Promise((done) => setTimeout(done, 1))
    return load
  }
  const open = async (fields: FieldMeta[], more: Dict = {}, json: Dict = {}, item: MenuItem = {}) => {
    server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = success(metadata(fields, more))
    newScreenTicket()
    const load = await runProcess({ actionmetadataid: '1', ...item }, json)
    return show(load)
  }
  const fieldAt = (path: string): FieldMeta =>
    globValue.mainConfig!.attrLink.find((one: Dict) => one.paramrealpath === path)

  return {
    server,
    shown,
    navigator,
    open,
    show,
    fieldAt,
    reset: async () => {
      jest.clearAllMocks()
      setGlobValue({} as GlobValue)
      globValue.useLocalStorage = '0'
      setLoginUserInfo({ sessionid: 's', id: '7' })
      for (const command of Object.keys(server.answers)) delete server.answers[command]
      // A lookup list of three rows.
      const rows = ['A', 'B', 'C'].map((name, at) => ({ id: String(at + 1), name, price: String((at + 1) * 10) }))
      server.answers.PL_MDVIEW_004 = ({ parameters }) => {
        const ids = wanted(parameters.criteria).map(({ operand }) => String(operand))
        return success({ ...rows.filter(({ id }) => !ids.length || ids.includes(id)) })
      }
      server.answers.SAVE_001 = success({ id: '100' })
      server.answers.logout = success({})
      server.sent.length = 0
    },
    /** Commands and parameters that the server got, without the form's metadata. */
    sent: (): [string, Dict][] =>
      server.sent
        .filter(({ command }) => command !== 'META_BUSINESS_PROCESS_LINK_BP_GET_004')
        .map(({ command, parameters }) => [command, parameters]),
    /** A new value, as controls write it. */
    change: (path: string, value: unknown) => formPlace(screenForm()).commit(fieldAt(path), { [path]: value }),
    /** What the user was told: titles and messages. */
    told: () => shown.mock.calls.map(([{ messageTitle, message }]) => [messageTitle, message]),
    /** The phone ends the app while it rests: what its user finds after the next sign-in is what is on the device. */
    endApp: () => {
      const be = (currentState: string) => {
        Object.assign(AppState, { currentState })
        keepForRest()
        return getLocalStorage('basketForms')
      }
      const left = be('background')
      be('active')
      endSession()
      setLocalStorage('basketForms', left)
    },
    /** Gives the form that has waited for the user, if one has. */
    signIn: async (user: Dict = {}) => {
      navigator.open.mockClear()
      setLoginUserInfo({ sessionid: 'new', id: '7', ...user })
      resumeForm()
      const [opened] = navigator.open.mock.calls
      return opened && show(await runProcess(...(opened as [MenuItem, Dict])))
    },
    /** The affirmative answer to the last question. */
    confirm: () => shown.mock.calls.at(-1)![0].handler!(),
  }
}
export type TestForms = Awaited<ReturnType<typeof testForms>>
