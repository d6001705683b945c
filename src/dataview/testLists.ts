import { url } from '@/core/config'
import { CustomAlert, WidgetModal } from '@/core/dialogs'
import { type GlobValue, globValue, setGlobValue } from '@/core/globValue'
import { type FormHost, installHosts, type Navigator } from '@/core/hosts'
import { installEffects } from '@/core/request'
import { newScreenTicket } from '@/core/screenTicket'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { requestEffects } from '@/session/end'
import { commandServer, settled, success } from '@/session/testServer'
import { type DataViewConfig, runDataView, sessionOf } from '.'

/** A column as metadata describes it. */
export const column = (fieldpath: string, more: FieldMeta = {}): FieldMeta => ({
  id: fieldpath,
  fieldpath,
  labelname: fieldpath,
  datatype: 'string',
  lookuptype: '',
  isshow: '1',
  ...more,
})
/** A filter above the list. */
export const filter = (fieldpath: string, more: FieldMeta = {}) =>
  column(fieldpath, { isshow: '0', iscriteria: '1', ismandatorycriteria: '1', ...more })

interface Metadata {
  /** Grid options: buttons, links, sorting … */
  options?: Dict
  link?: Dict
}

export const listMetadata = (columns: FieldMeta[], { options, link }: Metadata = {}): Dict => ({
  code: 'LIST',
  name: 'List',
  meta_group_grid_options_mobile: { mobiletheme: 'DV_theme113', ...options },
  meta_group_link_mobile: { metadataid: '5', listname: 'List', ...link },
  meta_group_config_mobile: { ...columns },
})

export const ids = (rows: Dict[]) => rows.map(({ id }) => id)

/** For tests: lists that open like in the app, from metadata that the test gives, and a server with numbered rows. */
export const testLists = async () => {
  const server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
  installEffects(requestEffects)
  const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  const choices = jest.spyOn(WidgetModal, 'show').mockReturnValue(undefined)
  const navigator = { open: jest.fn(), openMenu: jest.fn(), back: jest.fn(), screenBelow: jest.fn() }
  const formHost = { isHalfFilled: jest.fn(() => false), sendComment: async () => true }
  installHosts({ navigator: navigator as unknown as Navigator, formHost: formHost as unknown as FormHost })
  let rows: Dict[] = []

  return {
    server,
    shown,
    choices,
    navigator,
    formHost,
    reset: () => {
      jest.clearAllMocks()
      rows = []
      setGlobValue({} as GlobValue)
      globValue.useLocalStorage = '0'
      setLoginUserInfo({ sessionid: 's', id: '7' })
      for (const command of Object.keys(server.answers)) delete server.answers[command]
      server.answers.PL_MDVIEW_004 = ({ parameters: { paging, pagingWithoutAggregate } }) => {
        if (pagingWithoutAggregate === '2') return success({ aggregatecolumns: { total: String(rows.length) } })
        const { offset = 1, pageSize = 300 } = paging ?? {}
        return success({ ...rows.slice((offset - 1) * pageSize, offset * pageSize), paging: {} })
      }
      server.sent.length = 0
    },
    /** What the server has; a number makes as many rows. */
    serve: (given: Dict[] | number) => {
      rows = typeof given === 'number' ? Array.from({ length: given }, (_, at) => ({ id: `${at + 1}` })) : given
    },
    /** Opens a list as the screen. */
    open: async (columns: FieldMeta[], more: Metadata = {}, json: Dict = {}, criteria?: Dict) => {
      server.answers.META_DATA_MOBILE_004 = success(listMetadata(columns, more))
      newScreenTicket()
      const load = (await runDataView({ actionmetadataid: '5' }, json, '', criteria)) as ScreenLoad
      AppStore.dispatch(setConfigExpression(load))
      AppStore.dispatch(setMainData('', load.data))
      const config = load.config as DataViewConfig
      return { config, session: sessionOf(config)! }
    },
    /** Questions for rows since the last call: the page, or "sums", and the criteria. */
    asked: (): [unknown, Dict][] => {
      const questions = server.sent
        .filter(({ command, parameters }) => command === 'PL_MDVIEW_004' && parameters.paging)
        .map(({ parameters }): [unknown, Dict] => [
          parameters.pagingWithoutAggregate === '2' ? 'sums' : parameters.paging.offset,
          Object.fromEntries(
            Object.entries<Dict>(parameters.criteria).map(([key, conditions]) => [
              key,
              Object.values<Dict>(conditions)
                .map(({ operator, operand }) => `${operator} ${operand}`)
                .join(', '),
            ]),
          ),
        ])
      server.sent.length = 0
      return questions
    },
    /** Commands other than for rows and metadata, with their parameters. */
    sent: (): [string, Dict][] =>
      server.sent
        .filter(({ command }) => !['PL_MDVIEW_004', 'META_DATA_MOBILE_004'].includes(command))
        .map(({ command, parameters }) => [command, parameters]),
    /** What the user was told. */
    told: () => shown.mock.calls.map(([{ message }]) => message),
    /** The affirmative answer to the last question. */
    confirm: (...answer: unknown[]) => shown.mock.calls.at(-1)![0].handler!(...answer),
  }
}
export type TestLists = Awaited<ReturnType<typeof testLists>>
export { settled }
