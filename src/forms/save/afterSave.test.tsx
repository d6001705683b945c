import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'
import { Provider } from 'react-redux'
import type { FieldPlace } from '@/controls/field'
import { useUnread } from '@/controls/input/text/unread'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { type GlobValue, setGlobValue } from '@/core/globValue'
import { setOpening } from '@/core/opening'
import { newScreenTicket } from '@/core/screenTicket'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore } from '@/core/store'
import type { Dict } from '@/core/types'
import { endSession } from '@/session'
import { success, until } from '@/session/testServer'
import { formPlace, resumeForm, runProcess, saveButton, screenForm } from '..'
import { pressInForm } from '../press'
import { field, type TestForms, testForms } from '../testForms'

let forms: TestForms
beforeEach(async () => {
  forms = await testForms()
  await forms.reset()
})
afterEach(() => forms.server.close())

/** Messages are really shown, and can be answered. */
const showDialogs = async () => {
  forms.shown.mockRestore()
  await render(
    <Provider store={AppStore}>
      <CustomAlert />
      <LoaderModal />
    </Provider>,
  )
}
const press = async (name: string) => fireEvent.press(await screen.findByRole('button', { name }))

test('what a script asks after a save is answered before the form is left, and can lead on', async () => {
  await showDialogs()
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
})

test('what the script before a save asks is answered before the record goes', async () => {
  await showDialogs()
  await forms.open([field('a')], {
    varfncexpressionstring: "function pay(){ [a] = 'paid' }",
    saveexpressionstring: "showConfirm('warning', 'Одоо төлөх үү?', 'Төлбөр', 'pay')",
  })
  await forms.change('a', 'open')
  const save = saveButton(screenForm())
  await press('Тийм')
  await act(() => save)
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', { a: 'paid' }])
  await press('Хаах')
})

test.each([
  ['wrong is not saved', 'Үгүй', 0],
  ['right is saved', 'Тийм', 1],
])('a number that its user has just called %s under what the script warns of then', async (_, answer, count) => {
  await showDialogs()
  await forms.open([field('kg')], {
    varfncexpressionstring: "function warn(){ alert('Weigh once more', 'warning') }",
    eventexpressionstring:
      "[kg].change(){ showConfirm('warning', 'Less than before. Right?', 'Weight', 'warn', 'warn') }",
  })
  void forms.change('kg', '44')
  const form = screenForm()
  const save = pressInForm(form, formPlace(form), { ...field('save'), defaultSave: '1' })
  await press(answer)
  await act(() => save)
  expect(forms.sent()).toHaveLength(count)
  // After the warning comes the news that it is saved.
  while (CustomAlert.isBusy()) await press('Хаах')
})

test.each<[how: string, leave: () => unknown]>([
  ['closed', () => act(() => CustomAlert.hide())],
  ['answered by what does nothing', () => press('Үгүй')],
])('what waits for a question that is %s has ended, and can be begun anew', async (_, leave) => {
  await showDialogs()
  const paid =
    "await new Promise(function (ok) { showConfirm('', 'Төлсөн үү?', '', function () { ok(1) }, function () {}) })"
  await forms.open([field('a'), field('paid')], {
    eventexpressionstring: `[a].change(){ ${paid}; [paid] = 'yes' }`,
    saveexpressionstring: paid,
  })
  const steps: [() => Promise<unknown>, () => unknown][] = [
    [() => forms.change('a', 'x'), () => screenForm().data.paid],
    [() => saveButton(screenForm()), () => forms.sent().at(-1)?.[1].a],
  ]
  for (const [begin, outcome] of steps) {
    const first = begin()
    await screen.findByText('Төлсөн үү?')
    await leave()
    await act(() => first)
    expect(outcome()).toBeFalsy()
    const second = begin()
    await press('Тийм')
    await act(() => second)
    expect(outcome()).toBeTruthy()
  }
  await press('Хаах')
})

test('a script that has asked in passing goes on with what it waits for, however the question is closed', async () => {
  await showDialogs()
  await forms.open([field('a'), field('b')], {
    eventexpressionstring: `[a].change(){ showConfirm('', 'Хэвлэх үү?', ''); await new Promise(function (ok) { setTimeout(ok, 400) }); [b] = 'done' }`,
  })
  const change = forms.change('a', 'x')
  await screen.findByText('Хэвлэх үү?')
  await act(() => CustomAlert.hide())
  await act(() => change)
  expect(screenForm().data.b).toBe('done')
})

test.each([
  ["callProcess('PAY', 'a@id')", 'open'],
  ["callIndicator('PAY', 'a@id')", 'open'],
  ['backScreenMobile()', 'back'],
  ['close()', 'back'],
] as const)(
  'where an answer to the script before a save leads by %s, the record is there first',
  async (leads, way) => {
    await showDialogs()
    const { open, back, screenBelow } = forms.navigator
    const left: unknown[] = []
    for (const each of [open, back])
      each.mockImplementation(() => {
        left.push(each === open ? 'open' : 'back')
        newScreenTicket()
        setGlobValue({} as GlobValue)
      })
    screenBelow.mockImplementation((steps = 1) => (steps > 2 ? undefined : {}))
    forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '9' } })
    forms.server.answers.SAVE_001 = () => {
      left.push('saved')
      return success({ id: '100' })
    }
    await forms.open([field('a')], {
      varfncexpressionstring: `function pay(){ ${leads} }`,
      saveexpressionstring: "showConfirm('warning', 'Одоо төлөх үү?', 'Төлбөр', 'pay')",
    })
    await forms.change('a', 'open')
    const save = saveButton(screenForm())
    await press('Тийм')
    await act(() => save)
    await until(() => left.length > 1)
    expect(left).toEqual(['saved', way])
    if (way === 'back') await press('Хаах')
  },
)

test('of what scripts open around a save, the last one comes', async () => {
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '9' } })
  await forms.open([field('a')], {
    saveexpressionstring: "callProcess('BEFORE', 'a@a') startAfterSave callProcess('AFTER', 'a@b') endAfterSave",
  })
  await forms.change('a', 'x')
  await saveButton(screenForm())
  await until(() => forms.navigator.open.mock.calls.length)
  expect(forms.navigator.open.mock.calls.map(([, given]) => given)).toEqual([{ b: 'x' }])
})

test('a save that a script has asked for and that ended with its session holds nothing up when the user is back', async () => {
  await showDialogs()
  await forms.open([field('a')], {
    isconfirm: '1',
    eventexpressionstring: "[a].change(){ if ([a] == 'save') { clickButton('save') } else { close() } }",
  })
  await forms.change('a', 'save')
  await screen.findByRole('button', { name: 'Тийм' })
  await act(() => endSession('lost'))
  setLoginUserInfo({ sessionid: 'new', id: '7' })
  resumeForm()
  const [item, json] = forms.navigator.open.mock.calls[0]
  await act(async () => void (await forms.show(await runProcess(item, json))))
  await forms.change('a', 'leave')
  await until(() => forms.navigator.back.mock.calls.length)
})

test('a warning that went with its session does not hold up the saves of who is back', async () => {
  await showDialogs()
  await forms.open([field('kg')], {
    eventexpressionstring: "[kg].change(){ alert('Much less than before', 'warning') }",
  })
  await forms.change('kg', '44')
  await screen.findByText('Much less than before')
  await act(() => endSession('lost'))
  setLoginUserInfo({ sessionid: 'new', id: '7' })
  resumeForm()
  const [item, json] = forms.navigator.open.mock.calls[0]
  await act(async () => void (await forms.show(await runProcess(item, json))))
  const form = screenForm()
  await act(() => pressInForm(form, formPlace(form), { ...field('save'), defaultSave: '1' }))
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', { kg: '44' }])
  await press('Хаах')
})

test('a screen that opens while the record is on its way stays', async () => {
  await forms.open([field('a')])
  await forms.change('a', 'x')
  forms.server.answers.SAVE_001 = () => {
    newScreenTicket()
    setOpening(true)
    return success({ id: '100' })
  }
  await saveButton(screenForm())
  expect([forms.told(), forms.navigator.back.mock.calls]).toEqual([[['success', 'success']], []])
  setOpening(false)
})

test.each<[string, Dict, unknown[][]]>([
  [
    'after the save passes over the screen below',
    { saveexpressionstring: 'startAfterSave backScreenMobile(); endAfterSave' },
    [[undefined, { refresh: true }], []],
  ],
  [
    'after the save opens the next form from there',
    { saveexpressionstring: "startAfterSave backScreenMobile(); callProcess('NEXT', 'a@id'); endAfterSave" },
    [[undefined], [{ id: 'done' }]],
  ],
  [
    'in the same breath as it saves waits until the record is there',
    { eventexpressionstring: "[a].change(){ clickButton('save'); backScreenMobile() }" },
    [[{ refresh: true }], []],
  ],
  [
    'in the same breath as it saves leaves a form for one record after the other as well',
    { runmode: 'saveadd', eventexpressionstring: "[a].change(){ clickButton('save'); close() }" },
    [[{ refresh: true }], []],
  ],
  [
    'and opens the next form, too, while it saves, does both when the record is there',
    { eventexpressionstring: "[a].change(){ clickButton('save'); backScreenMobile(); callProcess('NEXT', 'a@id') }" },
    [[], [{ id: 'done' }]],
  ],
  [
    'before the save, which it lets go on, leaves when the record is there',
    { saveexpressionstring: "callProcess('NEXT', 'a@id'); execProcess('ASK', 'a@a'); backScreenMobile()" },
    [[], [{ id: 'done' }]],
  ],
  [
    'before the save leaves without it',
    {
      eventexpressionstring: "[a].change(){ clickButton('save') }",
      saveexpressionstring: 'backScreenMobile(); return false',
    },
    [[undefined], [], []],
  ],
])('a script that goes back %s', async (_, texts, [backs, opened, saved = ['SAVE_001']]) => {
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '9' } })
  forms.navigator.screenBelow.mockImplementation((steps = 1) => (steps > 2 ? undefined : {}))
  forms.navigator.back.mockImplementation(() => {
    newScreenTicket()
    setGlobValue({} as GlobValue)
  })
  await forms.open([field('a')], texts)
  const form = screenForm()
  await forms.change('a', 'done')
  if (!texts.eventexpressionstring) await saveButton(form)
  const { back, open } = forms.navigator
  await until(() => back.mock.calls.length >= backs.length && open.mock.calls.length >= opened.length)
  await form.work.ended()
  expect([
    forms.sent().flatMap(([command]) => (command === 'SAVE_001' ? command : [])),
    back.mock.calls.map(([option]) => option),
    open.mock.calls.map(([, values]) => values),
  ]).toEqual([saved, backs, opened])
})

test('who has read that a record is saved enters nothing more into it while the next one is still to come', async () => {
  await showDialogs()
  const loadexpressionstring = 'await new Promise(function (done) { setTimeout(done, 1000) })'
  await forms.open([field('a')], { runmode: 'saveadd', loadexpressionstring })
  await forms.change('a', '1')
  const first = screenForm()
  const save = saveButton(first)
  await press('Хаах')
  await act(() => CustomAlert.seen())
  expect([screenForm() === first, LoaderModal.isLoading()]).toEqual([true, true])
  await act(() => save)
  expect([screenForm() === first, LoaderModal.isLoading()]).toEqual([false, false])
})

test('one way back is enough for who has entered their last record, also while the next one is still to come', async () => {
  await showDialogs()
  const loadexpressionstring = 'await new Promise(function (done) { setTimeout(done, 1000) })'
  await forms.open([field('a')], { runmode: 'saveadd', loadexpressionstring })
  await forms.change('a', '1')
  const wait = jest.spyOn(LoaderModal, 'show')
  const save = saveButton(screenForm())
  await press('Хаах')
  await act(() => CustomAlert.seen())
  await act(() => wait.mock.calls.at(-1)![0]!())
  wait.mockRestore()
  expect(forms.navigator.back.mock.calls).toEqual([[{ refresh: true }]])
  // Here nobody takes the form away.
  await act(() => save)
})

/** Holds something that is in no record, once it is pressed. */
const Box = ({ place }: { place: FieldPlace }) => {
  const note = useUnread(place)
  return <Text onPress={() => note('7 or 8?')}>box</Text>
}

test('what was typed while the script before a save has waited, and cannot be read, is not passed over', async () => {
  await forms.open([field('litres')], {
    saveexpressionstring: 'await new Promise(function(done){ setTimeout(done, 300) })',
  })
  await forms.change('litres', '7')
  await render(<Box place={formPlace(screenForm())} />)
  const save = saveButton(screenForm())
  await fireEvent.press(screen.getByText('box'))
  await act(() => save)
  expect([forms.sent(), forms.told()]).toEqual([[], [['error', '7 or 8?']]])
})
