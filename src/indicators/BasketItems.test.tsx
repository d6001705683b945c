import { render, screen } from '@testing-library/react-native'
import '@/controls'
import { keepDetailRows, keepRowForm } from '@/core/rowBasket'
import { success } from '@/session/testServer'
import { BasketItems } from './BasketItems'
import { type TestIndicators, testIndicators } from './testIndicators'

let app: TestIndicators
beforeAll(async () => {
  app = await testIndicators()
})
afterAll(() => app.server.close())
beforeEach(() => app.reset())

test.each(['0', 0, false])(
  'rows that came with their record are read by the names of what was chosen in them: %p',
  async (ishidelist) => {
    app.server.answers.PL_MDVIEW_004 = success({ 0: { id: 'ice', name: 'Black ice' } })
    const kind = {
      id: 'kind',
      paramrealpath: 'kind',
      parampath: 'kind',
      datatype: 'combo',
      lookuptype: 'combo',
      lookupmetadataid: '3',
      valuefield: 'id',
      displayfield: 'name',
      isshow: '1',
      ishidelist,
    }
    keepRowForm('5', { showFields: [kind], comboFields: [kind], attrLink: [kind] })
    keepDetailRows('5', [{ id: '1', kind: 'ice' }])
    await render(<BasketItems route={{ params: { config: { indicatorid: '5' } } }} />)
    expect(await screen.findByText('Black ice')).toBeTruthy()
  },
)
