import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { globValue } from '../globValue'
import { initLanguage } from '../language'
import { newScreenTicket } from '../screenTicket'
import { AppStore, loaderStartAction, loaderStopAction } from '../store'
import { noteKey, Press, startTyping } from '../ui'
import {
  CustomAlert,
  closeDialogs,
  hideToast,
  LoaderModal,
  registerDeclaredFunctions,
  showToast,
  Toasts,
  WidgetModal,
  whileWaiting,
} from '.'

const mockOwnNotice = jest.fn()
jest.mock('react-native/Libraries/Components/ToastAndroid/ToastAndroid', () => ({
  __esModule: true,
  default: { show: mockOwnNotice },
}))

const pass = (milliseconds: number) => act(async () => jest.advanceTimersByTime(milliseconds))
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }))

beforeEach(async () => {
  jest.useFakeTimers()
  await initLanguage('en')
  await render(
    <Provider store={AppStore}>
      <CustomAlert />
      <LoaderModal />
      <WidgetModal />
    </Provider>,
  )
})
afterEach(() => jest.useRealTimers())

test('a message shows after a moment, hides the loader, and outlives the closing of the one before it', async () => {
  await act(async () => LoaderModal.show())
  expect(LoaderModal.isLoading()).toBe(true)
  await act(async () => {
    CustomAlert.show({ message: 'noData' })
    CustomAlert.hide()
  })
  await pass(299)
  expect(LoaderModal.isLoading()).toBe(false)
  expect(screen.queryByText('No data')).toBeNull()
  await pass(1)
  expect(screen.getByText('No data')).toBeTruthy()
  await press('Close')
  expect(screen.queryByText('No data')).toBeNull()
})

test('of two messages the later one stays, and a message can be taken back before it has appeared', async () => {
  CustomAlert.show({ message: 'first' })
  await pass(100)
  CustomAlert.show({ message: 'next question' })
  await pass(250)
  expect(screen.getByText('first')).toBeTruthy()
  await pass(50)
  expect(screen.queryByText('first')).toBeNull()
  await act(async () => CustomAlert.show({ message: 'third' }).cancel())
  await pass(1000)
  expect(screen.queryByText('third')).toBeNull()
})

test('what has come under the finger is out of reach until the message that follows a loader or a question is there', async () => {
  const pressed = jest.fn()
  await screen.rerender(
    <Provider store={AppStore}>
      <CustomAlert />
      <LoaderModal />
      <Press label="below" onPress={pressed} />
    </Provider>,
  )
  const on = (currentTarget: string) => ({ currentTarget, nativeEvent: { pageX: 200, pageY: 700 } })
  const pressBelow = () => fireEvent.press(screen.getByRole('button', { name: 'below' }), on('below'))

  await act(async () => LoaderModal.show())
  await pass(1000)
  await act(async () => {
    LoaderModal.hide()
    CustomAlert.show({ message: 'saved' })
  })
  await pass(250)
  await pressBelow()
  expect(pressed).not.toHaveBeenCalled()
  await pass(50)
  await fireEvent.press(screen.getByRole('button', { name: 'Close' }), on('question'))
  // The question has only just gone when its spot is pressed again.
  await pass(100)
  await pressBelow()
  expect(pressed).not.toHaveBeenCalled()

  await pass(1000)
  await act(async () => CustomAlert.show({ message: 'by itself' }))
  await pressBelow()
  expect(pressed).toHaveBeenCalledTimes(1)
})

test.each([
  ['message', () => CustomAlert.show({ message: 'Too heavy' })],
  ['question', () => CustomAlert.showDialog('', 'Too heavy', 'Weight')],
])('a %s leaves the amount that is being typed its last digits', async (_, tell) => {
  const stop = startTyping(() => {})
  noteKey()
  await act(async () => void tell())
  for (const _digit of '3.75') {
    await pass(200)
    noteKey()
  }
  expect(screen.queryByText('Too heavy')).toBeNull()
  await pass(500)
  expect(screen.getByText('Too heavy')).toBeTruthy()
  stop()
  await act(async () => CustomAlert.hide())
})

test('of two messages that have waited for the same amount the later one stays', async () => {
  const stop = startTyping(() => {})
  noteKey()
  for (const message of ['Too heavy', 'Too late']) {
    CustomAlert.show({ message })
    await pass(150)
  }
  for (const _digit of '3.75') {
    noteKey()
    await pass(170)
  }
  await pass(2000)
  screen.getByText('Too late')
  stop()
  await press('Close')
})

test('of a thousand messages at once only the last one is drawn', async () => {
  const timers = jest.getTimerCount()
  for (let number = 1; number <= 1000; number++) CustomAlert.show({ message: `message ${number}` })
  expect(jest.getTimerCount()).toBe(timers + 1)
  await pass(300)
  expect(screen.getByText('message 1000')).toBeTruthy()
  await press('Close')
})

test('a message that has to be seen is followed by what came meanwhile', async () => {
  CustomAlert.show({ message: 'saved', lasting: true })
  for (const message of ['taken back', 'no list', 'later']) {
    const { cancel } = CustomAlert.show({ message })
    if (message === 'taken back') cancel()
  }
  await pass(1000)
  expect(screen.getByText('saved')).toBeTruthy()
  await press('Close')
  await pass(1000)
  expect(screen.getByText('later')).toBeTruthy()
})

test('who waits until all has been seen waits for messages that have not appeared yet too', async () => {
  const ends: string[] = []
  const noteEnd = (name: string) => CustomAlert.seen().then(() => ends.push(name))
  CustomAlert.show({ message: 'saved', lasting: true })
  CustomAlert.show({ message: 'queued' })
  void noteEnd('queued')
  for (const message of ['saved', 'queued']) {
    await pass(1000)
    expect([screen.getByText(message), ends]).toEqual([expect.anything(), []])
    await press('Close')
  }
  expect(ends).toEqual(['queued'])

  CustomAlert.show({ message: 'open' })
  await pass(1000)
  void noteEnd('taken back')
  const { cancel } = CustomAlert.show({ message: 'taken back' })
  await pass(100)
  expect(ends).toHaveLength(1)
  await act(async () => cancel())
  expect(ends).toHaveLength(2)
})

test.each([false, true])('a question follows the messages before it (that have to be seen: %s)', async (lasting) => {
  const messages = lasting ? ['one message', 'another'] : ['another']
  await act(async () => {
    for (const message of messages) CustomAlert.show({ message, lasting })
    CustomAlert.showDialog('', 'a question')
  })
  for (const message of messages) {
    await pass(1000)
    screen.getByText(message)
    await press('Close')
  }
  await pass(1000)
  screen.getByText('a question')
})

test('the back key gives up a change that has not begun only after a long wait, and what is read at once', async () => {
  const leave = jest.fn()
  const callsAfter = async (isChange: boolean, wait: number) => {
    leave.mockClear()
    await act(async () => LoaderModal.show(leave, isChange))
    await pass(wait)
    await fireEvent(screen.getByLabelText('Please, wait a moment'), 'requestClose')
    await act(async () => LoaderModal.hide())
    return leave.mock.calls.length
  }
  const calls = [await callsAfter(true, 1000), await callsAfter(true, 6000), await callsAfter(false, 1000)]
  // An iPhone has no such key.
  expect(calls).toEqual(Platform.OS === 'android' ? [0, 1, 1] : [0, 0, 0])
})

test('what is to be answered is not covered by the work that waits for it, and its news comes behind', async () => {
  await act(async () => CustomAlert.showDialog('', 'Too heavy?', 'Weight'))
  await act(async () => LoaderModal.show(() => {}))
  await pass(6000)
  expect(screen.queryByRole('button', { name: 'Cancel' })).toBeNull()
  await press('Yes')
  await pass(6000)
  expect(screen.getByRole('button', { name: 'Cancel' })).toBeTruthy()
  await act(async () => CustomAlert.show({ message: 'Not much left' }))
  // Like a clock that tries again and again while nobody looks.
  await act(async () => {
    for (const message of ['not saved', 'not saved', 'saved']) CustomAlert.follow({ message })
  })
  await pass(1000)
  expect(screen.getByText('Not much left')).toBeTruthy()
  await press('Close')
  await pass(1000)
  expect(screen.getByText('saved')).toBeTruthy()
  await press('Close')
  await pass(1000)
  expect(CustomAlert.isBusy()).toBe(false)
})

test('a question of a script stays until it has its answer; what comes meanwhile follows it', async () => {
  await act(async () => {
    CustomAlert.showDialog('', 'a question')
    CustomAlert.showDialog('', 'another question')
    CustomAlert.show({ message: 'a message' })
  })
  for (const text of ['a question', 'another question', 'a message']) {
    await pass(1000)
    screen.getByText(text)
    await press(text === 'a message' ? 'Close' : 'Yes')
  }
})

test('the kind of a message is its heading, whichever way round the texts were given', async () => {
  const cases: [messageTitle: string, message: string, heading: string | undefined, said: string][] = [
    ['Save now?', 'warning', 'Warning', 'Save now?'],
    ['warning', 'Save now?', 'Warning', 'Save now?'],
    ['No connection', 'requestError', 'Request error', 'No connection'],
    ['changeStatusSuccess', 'success', 'Status changed successfully', 'The operation was successful'],
    ['success', 'Saved', undefined, 'Saved'],
  ]
  for (const [messageTitle, message, heading, said] of cases) {
    await act(async () => CustomAlert.show({ messageTitle, message }))
    await pass(300)
    expect(screen.queryByRole('heading')?.props.children).toBe(heading)
    expect(screen.getByText(said)).toBeTruthy()
  }
})

test('a read that its user has given up leaves the loading sign of the next one alone', async () => {
  const answers: (() => void)[] = []
  const read = () => whileWaiting(() => new Promise<void>((answer) => answers.push(answer)))
  const first = read()
  await pass(5000)
  await press('Cancel')
  const second = read()
  await act(async () => answers[0]())
  expect([await first, LoaderModal.isLoading()]).toEqual([undefined, true])
  await act(async () => answers[1]())
  expect([await second, LoaderModal.isLoading()]).toEqual([{ result: undefined }, false])
})

test('a question stays until its handler closes it, and waits while the screen is loading', async () => {
  const handler = jest.fn()
  CustomAlert.show({ type: 'dialog', message: 'sureDelete', handler })
  await pass(300)
  await press('Yes')
  expect(handler).toHaveBeenCalledTimes(1)
  await act(async () => AppStore.dispatch(loaderStartAction()))
  expect(screen.queryByRole('button', { name: 'Yes' })).toBeNull()
  await act(async () => AppStore.dispatch(loaderStopAction()))
  expect(screen.getByRole('button', { name: 'Yes' })).toBeTruthy()
})

test('another record takes a question away, also one that is still to come; what has to be answered stays', async () => {
  const ask = (message: string, lasting = false) => CustomAlert.show({ type: 'dialog', message, lasting })
  for (const [since, lasting, left] of [
    [300, false, 0],
    [0, false, 0],
    [300, true, 1],
  ] as const) {
    ask('linksNotSaved', lasting)
    await pass(since)
    // Behind one that has to be answered, another one waits.
    if (lasting) ask('sureDelete')
    await act(async () => CustomAlert.dropQuestion())
    await pass(300)
    expect(screen.queryAllByRole('button', { name: 'Yes' })).toHaveLength(left)
  }
  await press('Back')
  await pass(300)
  expect(CustomAlert.isBusy()).toBe(false)
})

const drawToasts = () => {
  const insets = { top: 0, left: 0, right: 0, bottom: 0 }
  return render(
    <SafeAreaProvider initialMetrics={{ frame: { x: 0, y: 0, width: 390, height: 844 }, insets }}>
      <Toasts />
    </SafeAreaProvider>,
  )
}

test('a notice that leads somewhere can be put out of the way, and then leads nowhere', async () => {
  const open = jest.fn()
  await drawToasts()
  await act(async () => showToast({ text: 'Meeting at nine', onPress: open }))
  // What is taken away once the password of a menu was right is the word that it was wrong.
  await act(async () => hideToast())
  await press('Close')
  expect(screen.queryByText('Meeting at nine')).toBeNull()
  expect(open).not.toHaveBeenCalled()
})

test('of several notices that come at once each can be read; those that were read do not come back', async () => {
  const open = jest.fn()
  await drawToasts()
  const notices = ['Fridge 3 is warm', 'Potassium 7.1', 'Bed 2 rings']
  await act(async () => notices.forEach((text) => void showToast({ text, onPress: open })))
  const shown = () => notices.filter((text) => screen.queryByText(text))
  const seen = []
  for (const _ of notices) {
    seen.push(...shown())
    await press('Close')
  }
  expect([seen, shown()]).toEqual([['Bed 2 rings', 'Fridge 3 is warm', 'Potassium 7.1'], []])
  // One that has stood there long enough to be read does not come back.
  for (const text of notices) {
    await act(async () => showToast({ text, onPress: open }))
    await pass(6000)
  }
  await press('Close')
  expect(shown()).toEqual([])
  // Nor does any after a minute.
  for (let seconds = 0; seconds < 66; seconds += 3) {
    await act(async () => showToast({ text: seconds ? 'Bed 2 rings' : 'Fridge 3 is warm', onPress: open }))
    await pass(3000)
  }
  await press('Close')
  expect(shown()).toEqual(['Bed 2 rings'])
  await act(async () => closeDialogs())
  // Who presses twice has read one of them.
  await act(async () => notices.forEach((text) => void showToast({ text, onPress: open })))
  const met = new Set<unknown>()
  for (const _ of [1, 2]) {
    const close = screen.getByRole('button', { name: 'Close' })
    await fireEvent.press(close, { currentTarget: `${met.add(close).size}`, nativeEvent: { pageX: 350, pageY: 90 } })
  }
  expect(shown()).toEqual(['Fridge 3 is warm'])
})

test('an Android phone, whose own notices have two lines, shows a longer one whole', async () => {
  const help = 'To take pictures, please allow the camera in the settings of your phone'
  await act(async () => showToast({ title: 'Please try again', text: 'No picture' }))
  await act(async () => showToast({ title: 'Please try again', text: help }))
  await pass(300)
  const isAndroid = Platform.OS === 'android'
  expect(mockOwnNotice.mock.calls.map(([text]) => text)).toEqual(isAndroid ? ['Please try again\nNo picture'] : [])
  expect(screen.queryAllByText(help)).toHaveLength(isAndroid ? 1 : 0)
})

test('an input dialog tells what was typed, and starts empty the next time', async () => {
  const answers: unknown[] = []
  const ask = async () => {
    CustomAlert.show({ type: 'withInput', message: 'enterDescription', handler: (...answer) => answers.push(answer) })
    await pass(300)
  }
  await ask()
  await fireEvent.changeText(screen.getByLabelText('Enter description'), 'late')
  await press('Accept')
  await ask()
  expect(screen.getByLabelText('Enter description').props.value).toBe('')
  await press('Close')
  expect(answers).toEqual([
    [true, 'late'],
    [false, ''],
  ])
})

test("a script's question calls functions, runs declared ones by name, and may be followed by the next", async () => {
  const run = jest.fn()
  registerDeclaredFunctions(run)
  await act(async () =>
    CustomAlert.showDialog('', 'the message', 'The title', () =>
      CustomAlert.showDialog('', 'next question', '', 'doIt'),
    ),
  )
  expect(screen.getByRole('heading')).toHaveTextContent('The title')
  await press('Yes')
  expect(screen.getByText('next question')).toBeTruthy()
  await press('Yes')
  expect(run).toHaveBeenCalledWith('doIt')
  expect(screen.queryByText('next question')).toBeNull()
})

test('the loader ends by itself once, half a minute after the start', async () => {
  await act(async () => LoaderModal.show())
  await pass(30_000)
  expect(LoaderModal.isLoading()).toBe(false)
  await act(async () => LoaderModal.show())
  await pass(60_000)
  expect(LoaderModal.isLoading()).toBe(true)
})

test('a long wait for something to read can be ended; one for a change cannot', async () => {
  const leave = jest.fn()
  await act(async () => LoaderModal.show())
  await pass(20_000)
  expect(screen.queryByRole('button')).toBeNull()
  await act(async () => LoaderModal.hide())
  await act(async () => LoaderModal.show(leave))
  await pass(4999)
  expect(screen.queryByRole('button')).toBeNull()
  await pass(1)
  await press('Cancel')
  expect(leave).toHaveBeenCalledTimes(1)
})

test('a choice waits for the message that has come meanwhile', async () => {
  WidgetModal.show([{ name: 'Draft' }], 'workflow', { displayField: 'name' })
  CustomAlert.show({ message: 'noData' })
  await pass(1000)
  expect(WidgetModal.isVisible()).toBe(false)
  await press('Close')
  expect(screen.getByRole('button', { name: 'Draft' })).toBeTruthy()
})

test('what is to be chosen stays in sight below a name as long as a page', async () => {
  const title = 'Claim '.repeat(400).trim()
  WidgetModal.show([{ name: 'Draft' }], 'workflow', { title, displayField: 'name' })
  await pass(1000)
  expect(screen.getByRole('heading', { name: title }).props.numberOfLines).toBeLessThan(5)
  await act(async () => WidgetModal.hide())
})

test('a choice does not open over the record to which the user has gone meanwhile, what is only to be read does', async () => {
  WidgetModal.show([{ name: 'Draft' }], 'workflow', { displayField: 'name', select: () => {} })
  newScreenTicket()
  await pass(1000)
  expect(WidgetModal.isVisible()).toBe(false)
  // As a script shows it after the save with which its form closes.
  WidgetModal.show([], 'popup')
  newScreenTicket()
  await pass(1000)
  expect(WidgetModal.isVisible()).toBe(true)
  await act(async () => WidgetModal.hide())
})

test('a choice is reported with its place, then the window goes and the screen below draws the changed data', async () => {
  globValue.data = { status: 'old' }
  const chosen: unknown[] = []
  const select = (row: object, index: number, extra: unknown) => {
    chosen.push(row, index, extra, WidgetModal.isVisible())
    globValue.data.status = 'new'
  }
  const list = [{ name: 'Draft' }, { name: 'Approved' }]
  WidgetModal.show(list, 'workflow', { displayField: 'name', select, extra: 'more' })
  expect(WidgetModal.isVisible()).toBe(false)
  await pass(500)
  await press('Approved')
  expect(chosen).toEqual([list[1], 1, 'more', true])
  expect(WidgetModal.isVisible()).toBe(false)
  expect(AppStore.getState().dataReducer.data).toEqual({ status: 'new' })
})
