import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import '@/controls'
import { globValue } from '@/core/globValue'
import { useRoutesAbove } from '@/core/navigationRef'
import { setOpening } from '@/core/opening'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore } from '@/core/store'
import { TextField } from '@/core/ui'
import { endSession } from '@/session/end'
import { success } from '@/session/testServer'
import { GlobPopupModal, isHalfFilled, openNewRow, openPopup, resumeForm, runProcess, saveButton, screenForm } from '.'
import { layersOf } from './rows/layers'
import { formsNow } from './session'
import { field, rowsGroup, testForms } from './testForms'
import { popupParameters } from './views/PopupForm'

jest.mock('@/core/navigationRef', () => ({
  ...jest.requireActual('@/core/navigationRef'),
  useRoutesAbove: jest.fn(() => false),
}))

let forms: Awaited<ReturnType<typeof testForms>>
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())

const passed = (milliseconds: number) => act(() => new Promise((done) => setTimeout(done, milliseconds)))

const asked = success({
  metadataid: '7',
  metadatacode: 'ASK_1',
  processname: 'Asked',
  actiontype: 'insert',
  get_bp_code2: { 0: { metadatacode: 'GET_004', parampath: 'kind', fieldpath: 'kind' } },
  meta_process_param_attr_link_mobile: { 0: { ordernumber: '1', ...field('answer') } },
})

/** The server's form, open over an empty screen. */
const openAsked = async (meanwhile = async () => {}) => {
  await render(
    <Provider store={AppStore}>
      <TextField testID="comment" />
      <GlobPopupModal />
    </Provider>,
  )
  await openPopup({ processId: '7' })
  await meanwhile()
  return screen.findByTestId('answer', {}, { timeout: 4000 })
}

test('a form of the server does not come in the middle of a word: its end would be lost', async () => {
  await forms.reset()
  forms.server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = asked
  await openAsked(async () => {
    const box = screen.getByTestId('comment')
    // The pauses between the keys are as long as said here, however busy the machine is.
    let time = performance.now()
    const clock = jest.spyOn(performance, 'now').mockImplementation(() => time)
    await act(() => fireEvent(box, 'focus'))
    for (const text of ['s', 'so', 'soo', 'soon']) {
      await passed(250)
      time += 250
      await act(() => fireEvent.changeText(box, text))
    }
    expect(GlobPopupModal.isShow()).toBe(false)
    clock.mockRestore()
  })
  await act(() => GlobPopupModal.hide())
})

test('a form of the server comes over the screen when that is there, and leaves it as it was', async () => {
  await forms.reset()
  forms.server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = asked
  forms.server.answers.GET_004 = success({ note: '' })
  const app = () => (
    <Provider store={AppStore}>
      <GlobPopupModal key="popup" />
    </Provider>
  )
  await render(app())
  Object.assign(globValue, { mainConfig: { title: 'below' }, data: { typed: 'half' }, listScrollPositionHome: 700 })
  setOpening(true)
  await openPopup({ processId: '7', processParam: '12@customerid', isClose: 0 })
  await passed(600)
  expect(GlobPopupModal.isShow()).toBe(false)
  setOpening(false)
  const answer = await screen.findByTestId('answer', {}, { timeout: 4000 })
  await act(() => fireEvent.changeText(answer, 'yes'))
  expect(globValue).toMatchObject({ mainConfig: { title: 'below' }, data: { typed: 'half' } })
  // Its first fields are in sight.
  expect(globValue.listScrollPositionHome).toBe(0)
  expect(screen.queryByRole('button', { name: 'Хаах' })).toBeNull()
  expect(forms.sent()).toEqual([['GET_004', expect.objectContaining({ customerid: '12' })]])
  // A page for one of its rows comes and goes.
  for (const isCovered of [true, false]) {
    jest.mocked(useRoutesAbove).mockReturnValue(isCovered)
    await screen.rerender(app())
    expect(!!screen.queryByTestId('answer')).toBe(!isCovered)
  }
  expect(screen.getByTestId('answer').props.value).toBe('yes')
  await act(() => GlobPopupModal.hide())
  expect(screen.queryByTestId('answer')).toBeNull()
  expect(globValue).toMatchObject({ data: { typed: 'half' }, listScrollPositionHome: 700 })
})

test('whoever closes it half filled is asked first; a row that is edited over it goes with it', async () => {
  const answer = await openAsked()
  const form = formsNow().at(-1)!
  await act(() => fireEvent.changeText(answer, 'yes'))
  await fireEvent.press(screen.getByRole('button', { name: 'Хаах' }))
  expect(screen.getByTestId('answer').props.value).toBe('yes')
  await act(() => openNewRow(form, rowsGroup('lines')))
  await act(() => forms.confirm())
  expect([screen.queryByTestId('answer'), layersOf(form)]).toEqual([null, []])
  // Nor does it come back, though it lay over other screens as well.
  forms.navigator.screenBelow.mockImplementation((steps = 1) => (steps === 1 ? { forms: [form] } : undefined))
  expect(isHalfFilled('all')).toBe(false)
  forms.navigator.screenBelow.mockReset()
})

test('whoever fills it in over another form has both again after the end of the session', async () => {
  await forms.reset()
  forms.server.answers.ASK_1 = success({ id: '1' })
  await forms.open([field('reason')], { metadatacode: 'LEAVE_1' })
  await forms.change('reason', 'half')
  forms.server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = asked
  const answer = await openAsked()
  await act(() => fireEvent.changeText(answer, 'yes'))
  // It was there already when the user came from another screen.
  forms.navigator.screenBelow.mockImplementation((steps = 1) => (steps === 1 ? { forms: formsNow() } : undefined))
  await act(() => endSession('lost'))
  forms.navigator.screenBelow.mockReset()
  setLoginUserInfo({ sessionid: 't', id: '7' })
  resumeForm()
  await passed(10)
  const opened = forms.navigator.open.mock.calls
  for (const [item, json] of opened) {
    await forms.show(await runProcess(item, json))
    await saveButton(screenForm())
  }
  expect(forms.sent().slice(-2)).toEqual([
    ['LEAVE_1', { reason: 'half' }],
    ['ASK_1', { answer: 'yes' }],
  ])
})

test('an order that is taken back, or whose user has gone, opens nothing', async () => {
  await openPopup({ processId: '7' })
  GlobPopupModal.hide()
  await openPopup({ processId: '7' })
  endSession('lost')
  await passed(600)
  expect(GlobPopupModal.isShow()).toBe(false)
})

test('an order whose form had to be looked up by its code does not come to the next user', async () => {
  await render(<GlobPopupModal />)
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: '7' } })
  setLoginUserInfo({ sessionid: 'one', id: '1' })
  const coming = openPopup({ processId: 'ASK_1' })
  setLoginUserInfo({ sessionid: 'two', id: '2' })
  await coming
  await passed(700)
  expect(GlobPopupModal.isShow()).toBe(false)
})

test('parameters are literals and columns of the row that was pressed', () => {
  globValue.selectDataViewItemValue = { customerid: 12, none: null }
  expect(popupParameters('ABC@Code|row.customerid@id|row.none@x|1@__proto__|half')).toEqual({ code: 'abc', id: '12' })
  expect(popupParameters(undefined as never)).toEqual({})
})
