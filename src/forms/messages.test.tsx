import { fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { CustomAlert } from '@/core/dialogs'
import { AppStore } from '@/core/store'
import { refusal } from '@/session/testServer'
import { field, testForms } from './testForms'

test('what the script of one change has told stays until it was read, however soon the next has something to tell', async () => {
  const forms = await testForms()
  forms.shown.mockRestore()
  await render(
    <Provider store={AppStore}>
      <CustomAlert />
    </Provider>,
  )
  forms.server.answers.FIND = refusal('none')
  await forms.open([field('scan')], {
    eventexpressionstring: `[scan].change(){
      var code = [scan]; [scan] = '';
      if (runprocessvalue('FIND', '1@code', 'id') == '') { alert('wait', code); alert('unknown', code) }
    }`,
  })
  await Promise.all(['7', '8', '9'].map((code) => forms.change('scan', code)))
  for (const code of ['7', '8', '9']) {
    expect(await screen.findByText(code)).toBeTruthy()
    expect([screen.queryByText('unknown'), screen.queryByText('wait')]).toEqual([expect.anything(), null])
    await fireEvent.press(screen.getByRole('button', { name: 'Хаах' }))
  }
  forms.server.close()
})
