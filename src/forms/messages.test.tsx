import { fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { CustomAlert } from '@/core/dialogs'
import { AppStore } from '@/core/store'
import { refusal, success } from '@/session/testServer'
import { field, type TestForms, testForms } from './testForms'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
  forms.shown.mockRestore()
})
afterAll(() => forms.server.close())
beforeEach(async () => {
  await forms.reset()
  await render(
    <Provider store={AppStore}>
      <CustomAlert />
    </Provider>,
  )
})

const open = (eventexpressionstring: string) => forms.open([field('scan')], { eventexpressionstring })

test('what the script of one change has told stays until it was read, however soon the next has something to tell', async () => {
  await open(`[scan].change(){
    var code = [scan]; [scan] = '';
    if (runprocessvalue('FIND', '1@code', 'id') == '') { alert('wait', code); alert('unknown', code) }
  }`)
  forms.server.answers.FIND = refusal('none')
  await Promise.all(['7', '8', '9'].map((code) => forms.change('scan', code)))
  for (const code of ['7', '8', '9']) {
    expect(await screen.findByText(code)).toBeTruthy()
    expect([screen.queryByText('unknown'), screen.queryByText('wait')]).toEqual([expect.anything(), null])
    await fireEvent.press(screen.getByRole('button', { name: 'Хаах' }))
  }
})

test('a script that asks to wait and has its answer soon shows what came of it', async () => {
  await open(`[scan].change(){
    blockMessageStart('busy'); runprocessvalue('FIND', '1@code', 'id'); blockMessageStop(); alert('found', [scan])
  }`)
  forms.server.answers.FIND = success({ id: '1' })
  await forms.change('scan', '7')
  expect(await screen.findByText('found')).toBeTruthy()
})
