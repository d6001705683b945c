import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { AppStore } from '@/core/store'
import { success, until } from '@/session/testServer'
import { saveButton, screenForm } from '..'
import { field, testForms } from '../testForms'

test('what a script asks after a save is answered before the form is left, and can lead on', async () => {
  const forms = await testForms()
  forms.shown.mockRestore()
  await render(
    <Provider store={AppStore}>
      <CustomAlert />
      <LoaderModal />
    </Provider>,
  )
  const press = async (name: string) => fireEvent.press(await screen.findByRole('button', { name }))
  for (const answer of ['Үгүй', 'Тийм']) {
    await forms.reset()
    forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '9' } })
    await forms.open([field('a')], {
      varfncexpressionstring: "function pay(){ callProcess('PAY', 'a@loan') }",
      saveexpressionstring: `startAfterSave message(Анхаар, Үлдэгдэл бага);
        showConfirm('warning', 'Одоо төлөх үү?', 'Төлбөр', 'pay') endAfterSave`,
    })
    await forms.change('a', '5')
    const save = saveButton(screenForm())
    expect(await screen.findByText('Үлдэгдэл бага')).toBeTruthy()
    await press('Хаах')
    expect(await screen.findByText('Одоо төлөх үү?')).toBeTruthy()
    expect(forms.navigator.back).not.toHaveBeenCalled()
    await press(answer)
    await act(() => save)
    if (answer === 'Тийм') await until(() => forms.navigator.open.mock.calls.length)
    else await press('Хаах')
    const opened = forms.navigator.open.mock.calls.map(([item]) => item.actionmetadataid)
    expect([opened, forms.navigator.back.mock.calls.length]).toEqual(answer === 'Тийм' ? [['9'], 0] : [[], 1])
  }
  forms.server.close()
})
