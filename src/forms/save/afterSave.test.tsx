import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import { Provider } from 'react-redux'
import type { FieldPlace } from '@/controls/field'
import { useUnread } from '@/controls/input/text/unread'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { AppStore } from '@/core/store'
import { success, until } from '@/session/testServer'
import { formPlace, saveButton, screenForm } from '..'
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

/** Holds something that is in no record, once it is pressed. */
const Box = ({ place }: { place: FieldPlace }) => {
  const note = useUnread(place)
  return <Text onPress={() => note('7 or 8?')}>box</Text>
}

test('what was typed while the script before a save has waited, and cannot be read, is not passed over', async () => {
  const forms = await testForms()
  await forms.reset()
  await forms.open([field('litres')], {
    saveexpressionstring: 'await new Promise(function(done){ setTimeout(done, 300) })',
  })
  await forms.change('litres', '7')
  await render(<Box place={formPlace(screenForm())} />)
  const save = saveButton(screenForm())
  await fireEvent.press(screen.getByText('box'))
  await act(() => save)
  expect([forms.sent(), forms.told()]).toEqual([[], [['error', '7 or 8?']]])
  forms.server.close()
})
