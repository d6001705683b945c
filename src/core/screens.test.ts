import { ACTION_TYPE_ID } from './actionTypes'
import { loadScreen, registerScreens, screenKindFor } from './screens'
import type { ScreenLoad } from './types'

const Body = () => null

test('what no flag of its configuration claims is drawn by the kind that has loaded it', async () => {
  registerScreens(
    { name: 'form', Body },
    {
      name: 'board',
      opens: ['board'],
      load: async ({ item }) => ({ config: { title: item.name, isDataView: item.flag }, data: {} }),
      Body,
    },
    { name: 'list', fits: ({ isDataView }) => isDataView === '1', Body },
  )
  const kindOf = async (flag?: string) => {
    const load = (await loadScreen({ item: { actionmetadataid: '1', actionmetatypeid: 'board', flag } })) as ScreenLoad
    return screenKindFor(load.config)?.name
  }
  expect([await kindOf(), await kindOf('1'), screenKindFor({ title: 'another' })?.name]).toEqual([
    'board',
    'list',
    'form',
  ])
})

test('a type opens the same screen as a text and as a number; those that are numbers have no texts', async () => {
  const load = jest.fn(async () => undefined)
  registerScreens({ name: 'typed', opens: [ACTION_TYPE_ID.CALENDAR, ACTION_TYPE_ID.DATASTANDART_CHECKLIST], load })
  const [calendar, checklist] = [ACTION_TYPE_ID.CALENDAR, ACTION_TYPE_ID.DATASTANDART_CHECKLIST]
  for (const actionmetatypeid of [calendar, Number(calendar), checklist, String(checklist)])
    await loadScreen({ item: { actionmetadataid: '1', actionmetatypeid } })
  expect(load.mock.calls.map(([{ item }]: any) => item.actionmetatypeid)).toEqual([calendar, calendar, checklist])
})
