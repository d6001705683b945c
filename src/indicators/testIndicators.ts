import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { type GlobValue, globValue, setGlobValue } from '@/core/globValue'
import { installHosts, type Navigator } from '@/core/hosts'
import { installEffects } from '@/core/request'
import { newScreenTicket } from '@/core/screenTicket'
import { setLoginUserInfo } from '@/core/sessionUser'
import type { Dict, FieldMeta } from '@/core/types'
import { openFormHost } from '@/forms'
import { requestEffects } from '@/session/end'
import { commandServer } from '@/session/testServer'

/** A field as an indicator's definition has it. */
export const indicatorField = (columnname: string, more: FieldMeta = {}): FieldMeta => ({
  columnnamepath: columnname,
  columnname,
  labelname: columnname,
  showtype: 'text',
  isrender: '1',
  ...more,
})

/** For tests: a server that answers for indicators, and what the app does with it. */
export const testIndicators = async () => {
  const server = await commandServer()
  Object.assign(url, { serverUrl: `${server.origin}/runJsonz`, kpiServerUrl: '' })
  installEffects(requestEffects)
  const navigator = { open: jest.fn(), back: jest.fn(), screenBelow: jest.fn() }
  installHosts({ navigator: navigator as unknown as Navigator, formHost: openFormHost })
  const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  return {
    server,
    navigator,
    shown,
    reset: () => {
      jest.clearAllMocks()
      setGlobValue({} as GlobValue)
      globValue.useLocalStorage = '0'
      setLoginUserInfo({ sessionid: 's', id: '7', userkeys: [{ id: '70' }] } as never)
      newScreenTicket()
      for (const command of Object.keys(server.answers)) delete server.answers[command]
      server.sent.length = 0
    },
    /** What was sent with a command, call by call. */
    sent: (command: string): Dict[] =>
      server.sent.filter((request) => request.command === command).map(({ parameters }) => parameters),
    /** What the user was told last. */
    told: () => shown.mock.lastCall?.[0].message,
    /** The affirmative answer to the last question. */
    confirm: () => shown.mock.lastCall![0].handler!(),
  }
}
export type TestIndicators = Awaited<ReturnType<typeof testIndicators>>
