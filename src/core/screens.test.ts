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
