import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { type GlobValue, globValue, setGlobValue } from '@/core/globValue'
import { type FormHost, installHosts, type Navigator } from '@/core/hosts'
import { newScreenTicket } from '@/core/screenTicket'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, ScreenConfig } from '@/core/types'
import { identityOf, lastName } from '@/core/values'
import { commandServer } from '@/session/testServer'
import { openForm, type RowRef } from '.'

/** The row of the open form that has this number now. */
export const refAt = (group: string, index: number): RowRef => ({
  group,
  row: identityOf(globValue.data[group][index]),
})

/** For tests: the rooms around the engine, a server that answers commands, and a form that opens like in the app. */
export const scriptForms = async () => {
  const server = await commandServer()
  const history: Dict[] = []
  const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  const asked = jest.spyOn(CustomAlert, 'showDialog').mockReturnValue(undefined)
  const navigator = {
    open: jest.fn((item: Dict) => {
      history.push({ ...globValue })
      newScreenTicket()
      Object.assign(globValue, { mainConfig: { opened: item }, data: {}, expression: {} })
    }),
    back: jest.fn(() => {
      newScreenTicket()
      setGlobValue(history.pop() ?? {})
    }),
    screenBelow: (steps = 1) => history[history.length - steps],
  }
  const formHost = {
    changeField: jest.fn(async () => {}),
    save: jest.fn(async () => {}),
    removeRow: jest.fn(async () => {}),
    resolveLookup: jest.fn(async ({ paramrealpath }, _rowNumber: number, record: Dict) => {
      const name = lastName(paramrealpath)
      const id = record[name]
      record[`${name}combo`] = id && { id, name: `Name ${id}`, rowdata: { id, code: `C${id}` } }
    }),
    completeRows: () => {},
    editedRow: (_config: ScreenConfig, group: string): unknown => globValue.modalData?.[group],
    lookupCriteria: () => ({}),
  }
  installHosts({ navigator: navigator as unknown as Navigator, formHost: formHost as unknown as FormHost })
  url.serverUrl = `${server.origin}/runJsonz`
  url.kpiServerUrl = `${server.origin}/kpi`

  return {
    server,
    history,
    shown,
    asked,
    navigator,
    formHost,
    reset: () => {
      jest.clearAllMocks()
      server.sent.length = 0
      history.length = 0
      setGlobValue({} as GlobValue)
    },
    /** Opens a form over the data and publishes it, as the form loader does. */
    open: async (config: ScreenConfig, data: Dict = {}) => {
      newScreenTicket()
      const end = await openForm({ config, data })
      if (end.ended === 'finished') {
        AppStore.dispatch(setConfigExpression({ config, expression: end.expression }))
        AppStore.dispatch(setMainData('', end.data))
      }
      return end
    },
  }
}
