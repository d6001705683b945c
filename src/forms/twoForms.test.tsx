import { act, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import '@/controls'
import { AppStore, setConfigExpression } from '@/core/store'
import { success } from '@/session/commandServer'
import { runProcess, screenForm } from '.'
import { publishData } from './publish'
import { field, testForms } from './testForms'
import { FormScreen } from './views'

test('two forms on one page each show their own record', async () => {
  const forms = await testForms()
  forms.reset()
  AppStore.dispatch(setConfigExpression({ config: { title: 'page' } }))
  forms.server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = success({
    ...{ metadataid: '1', metadatacode: 'SAVE_1', processname: 'Section', actiontype: 'insert' },
    meta_process_param_attr_link_mobile: { 0: { ordernumber: '1', ...field('amount') } },
  })
  const first = (await runProcess({ actionmetadataid: '1' }, { amount: 'first' }, 'layoutPage'))!
  await render(
    <Provider store={AppStore}>
      <FormScreen config={first.config} value={first.data} height="auto" />
    </Provider>,
  )
  await act(async () => {
    await runProcess({ actionmetadataid: '1' }, { amount: 'second' }, 'layoutPage')
    publishData(screenForm())
    await new Promise((done) => setTimeout(done, 20))
  })
  forms.server.close()
  expect(screen.getByTestId('amount')).toHaveDisplayValue('first')
})
