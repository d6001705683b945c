import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react-native'
import { Platform, StyleSheet, TextInput, type TextInputInstance, VirtualizedList } from 'react-native'
import { Provider } from 'react-redux'
import { formatDate } from '@/core/dates'
import { showToast } from '@/core/dialogs'
import { clearUserInfo, sessionConnected, setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setBasketCount } from '@/core/store'
import type { Dict, FieldMeta } from '@/core/types'
import { palette, touch } from '@/core/ui'
import { isMidWord } from '@/core/ui/typing'
import { focusNextRow, takeFocus } from '@/platform/focus'
import '..'
import { Field, type FieldPlace, isTextBox, PlaceContext, recordPlace } from '../field'
import { unreadIn } from './text/unread'

jest.mock('@/core/scanCode', () => ({
  scanQrCode: (_: unknown, onRead: (text: string) => void) => onRead('4006381333931'),
}))
jest.mock('@/platform/focus', () => ({
  ...jest.requireActual('@/platform/focus'),
  takeFocus: jest.fn(),
  focusNextRow: jest.fn(),
}))
jest.mock('@/core/dialogs', () => ({ ...jest.requireActual('@/core/dialogs'), showToast: jest.fn() }))
// A page of its own, which only a browser or a phone can show.
jest.mock('../map/MapView', () => ({ MapView: () => null }))

beforeAll(() => {
  setLoginUserInfo({ sessionid: 's' })
  sessionConnected()
})
afterAll(clearUserInfo)

const rows = [
  { id: '1', name: 'Bat' },
  { id: '2', name: 'Saran' },
]
const lookup = { valuefield: 'ID', displayfield: 'NAME', data: rows, lookupdata: rows }
const bat = { f: '1', fcombo: { id: '1', name: 'Bat', rowdata: rows[0] } }

const box = () => screen.getByTestId('f')
const type = (text: string) => async () => {
  await fireEvent(box(), 'focus')
  await fireEvent.changeText(box(), text)
  await fireEvent(box(), 'blur')
}
const press = (name: string) => async () => fireEvent.press(screen.getByText(name))
const toggle = async () => fireEvent.press(box())
const inSheet = (name: string) => async () => {
  await toggle()
  await press(name)()
}

interface Kind {
  item: Dict
  record: Dict
  shows: () => unknown
  edit: () => Promise<void>
  edited: Dict
  /** Most controls can be emptied. */
  clear?: () => Promise<void>
  cleared?: Dict
}

const shownText = (text: string) => () => expect(box()).toHaveDisplayValue(text)
const contains = (text: string) => () => expect(within(box()).getByText(text)).toBeTruthy()
const checked = (name?: string) => () => expect(name ? screen.getByRole('radio', { name }) : box()).toBeChecked()
const chosen = { f: '2', fcombo: { id: '2', name: 'Saran', rowdata: rows[1] } }
const noChoice = { f: '', fcombo: '' }

const kinds: Record<string, Kind> = {
  text: {
    item: { datatype: 'string' },
    record: { f: 'a' },
    shows: shownText('a'),
    edit: type('b'),
    edited: { f: 'b' },
    clear: type(''),
    cleared: { f: '' },
  },
  number: {
    item: { datatype: 'number' },
    record: { f: '1250' },
    shows: shownText('1,250'),
    edit: type('3 4a'),
    edited: { f: '34' },
    clear: type(''),
    cleared: { f: '' },
  },
  'a length of time': {
    item: { datatype: 'decimal_to_time' },
    record: { f: '90' },
    shows: shownText('01:30'),
    edit: type('2:30'),
    edited: { f: '150' },
  },
  'a text in a mask': {
    item: { datatype: 'string', jsonConfig: { 'aggregate-mask': { mask: '№ [number]' } } },
    record: { f: '12' },
    shows: shownText('№ 12'),
    edit: async () => {
      await fireEvent(box(), 'focus')
      await type(`${box().props.value}3`)()
    },
    edited: { f: '123' },
  },
  search: {
    item: { datatype: 'string', rendertype: 'searchInput' },
    record: { f: 'a' },
    shows: shownText('a'),
    edit: type('b'),
    edited: { f: 'b' },
    clear: async () => fireEvent.press(screen.getByTestId('f-clear')),
    cleared: { f: '' },
  },
  'a code to scan': {
    item: { datatype: 'barcode' },
    record: { f: '8650000000017' },
    shows: shownText('8650000000017'),
    edit: press('Баркод уншуулах'),
    edited: { f: '4006381333931' },
  },
  switch: {
    item: { datatype: 'switch' },
    record: { f: 1 },
    shows: checked(),
    edit: toggle,
    edited: { f: '0' },
  },
  checkbox: {
    item: { datatype: 'checkbox', valuefield: 'CODE', code: 'yes' },
    record: { f: 'yes' },
    shows: checked(),
    edit: toggle,
    edited: { f: '' },
  },
  date: {
    item: { datatype: 'date', lookuptype: '' },
    record: { f: '2024-03-07' },
    shows: contains('2024-03-07'),
    edit: async () => {
      await toggle()
      await fireEvent.press(screen.getByTestId('day-2024-03-31'))
    },
    edited: { f: '2024-03-31' },
    clear: inSheet('Арилгах'),
    cleared: { f: '' },
  },
  'date and time': {
    item: { datatype: 'datetime', lookuptype: '' },
    record: { f: '2024-03-07 09:37:00' },
    shows: contains('2024-03-07 09:37:00'),
    edit: async () => {
      await toggle()
      await fireEvent.press(screen.getByTestId('day-2024-03-31'))
      await press('Сонгох')()
    },
    edited: { f: '2024-03-31 09:37:00' },
    clear: inSheet('Арилгах'),
    cleared: { f: '' },
  },
  lookup: {
    item: { lookuptype: 'combo', ...lookup },
    record: bat,
    shows: contains('Bat'),
    edit: inSheet('Saran'),
    edited: chosen,
    clear: inSheet('Сонгох'),
    cleared: noChoice,
  },
  'radio buttons': {
    item: { lookuptype: 'label', rendertype: 'radio', ...lookup },
    record: bat,
    shows: checked('Bat'),
    edit: press('Saran'),
    edited: chosen,
  },
  'a radio field': {
    item: { datatype: 'radio', ...lookup },
    record: bat,
    shows: checked('Bat'),
    edit: press('Saran'),
    edited: chosen,
  },
  'a group of boxes': {
    item: { datatype: 'checkbox', rendertype: 'groupCheckbox', ...lookup },
    record: bat,
    shows: () => expect(screen.getByRole('checkbox', { name: 'Bat' })).toBeChecked(),
    edit: press('Saran'),
    edited: chosen,
    clear: press('Bat'),
    cleared: noChoice,
  },
  'choices in a strip': {
    item: { lookuptype: 'button', ...lookup },
    record: bat,
    shows: checked('Bat'),
    edit: press('Saran'),
    edited: chosen,
    clear: press('Bat'),
    cleared: noChoice,
  },
  'choices in a strip of which several count': {
    item: { lookuptype: 'button', choosetype: 'multi', ...lookup },
    record: { f: '1,2', fcombo: [bat.fcombo, chosen.fcombo] },
    shows: () => expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(2),
    edit: press('Bat'),
    edited: { f: '2', fcombo: [chosen.fcombo] },
  },
  counter: {
    item: { datatype: 'button', lookuptype: '', rendertype: 'bigCounterButton' },
    record: { f: 3 },
    shows: shownText('3'),
    edit: type('12'),
    edited: { f: 12, checkType: true },
    clear: type(''),
    cleared: { f: 0, checkType: false },
  },
}

describe.each(Object.entries(kinds))('%s', (_, { item, record, shows, edit, edited, clear, cleared }) => {
  const draw = async (state: Dict = {}) => {
    const changed = jest.fn()
    const place = recordPlace({ ...record }, { expression: () => state, changed: (_, values) => changed(values) })
    const field = { id: 1, paramrealpath: 'f', parampath: 'f', labelname: 'Label', ...item }
    await render(
      <Provider store={AppStore}>
        <PlaceContext.Provider value={place}>
          <Field field={field} />
        </PlaceContext.Provider>
      </Provider>,
    )
    return { place, changed }
  }

  test('shows its value under its label', async () => {
    await draw()
    shows()
    expect(screen.getAllByLabelText('Label').length).toBeGreaterThan(0)
  })

  test('changes the live record and reports it once', async () => {
    const { place, changed } = await draw()
    await edit()
    expect(place.record()).toMatchObject(edited)
    expect(changed.mock.calls).toEqual([[edited]])
  })

  if (clear) {
    test('can be emptied', async () => {
      const { place, changed } = await draw()
      await clear()
      expect(place.record()).toMatchObject(cleared!)
      expect(changed).toHaveBeenCalledTimes(1)
    })
  }

  test('can be locked', async () => {
    const { place, changed } = await draw({ fdisable: 'disable' })
    shows()
    await edit().catch(() => {})
    expect(changed).not.toHaveBeenCalled()
    expect(place.record()).toEqual(record)
  })
})

const drawn = (place: FieldPlace, ...fields: FieldMeta[]) =>
  render(
    <PlaceContext.Provider value={place}>
      {fields.map((field) => (
        <Field key={field.paramrealpath} field={{ parampath: field.paramrealpath, ...field }} />
      ))}
    </PlaceContext.Provider>,
  )

test('what is being typed outlives other changes, and leaving an untouched field changes nothing', async () => {
  const changed = jest.fn()
  const place = recordPlace({ a: '1234.5678', b: 'b' }, { changed })
  const amount = { paramrealpath: 'a', datatype: 'decimal' }
  await drawn(place, amount, { paramrealpath: 'b', datatype: 'string' })
  const [a, b] = ['a', 'b'].map((id) => screen.getByTestId(id))
  await fireEvent(a, 'focus')
  await fireEvent(a, 'blur')
  expect(changed).not.toHaveBeenCalled()
  await fireEvent(b, 'focus')
  await fireEvent.changeText(b, 'half')
  place.record().b = 'from a script'
  await act(() => place.commit(amount, { a: '5' }))
  expect(b).toHaveDisplayValue('half')
  expect(a).toHaveDisplayValue('5.00')
  await fireEvent(b, 'blur')
  expect(place.record().b).toBe('half')
})

test('a field that a script wants typed next waits for the end of the word in another, not for one that is written', async () => {
  const state: Dict = {}
  const place = recordPlace({}, { expression: () => state })
  await drawn(place, { paramrealpath: 'a', datatype: 'string' }, { paramrealpath: 'b', datatype: 'string' })
  const [a, b] = ['a', 'b'].map((id) => screen.getByTestId(id))
  const ask = async (isWanted: boolean) => {
    state.b = { focus: isWanted }
    await act(() => place.commit({ paramrealpath: 'c' }, { c: '' }))
    return jest.mocked(takeFocus).mock.calls.length
  }
  await fireEvent(a, 'focus')
  await fireEvent.changeText(a, '125')
  expect(await ask(true)).toBe(0)
  await ask(false)
  await fireEvent(a, 'submitEditing')
  expect(await ask(true)).toBe(1)
  await fireEvent(b, 'blur')
})

test('whoever presses the sign of an empty search writes there next', async () => {
  await drawn(recordPlace({}), { paramrealpath: 'f', datatype: 'string', rendertype: 'searchInput' })
  jest.mocked(takeFocus).mockClear()
  const search = async () => fireEvent.press(screen.getByRole('button', { name: 'Хайх' }))
  await search()
  expect(takeFocus).toHaveBeenCalledTimes(1)
  await fireEvent.changeText(box(), 'a')
  await search()
  expect(takeFocus).toHaveBeenCalledTimes(1)
})

test('a script that wants the box typed in which somebody is in the middle of a number does not call him back to it', async () => {
  const state: Dict = {}
  const place = recordPlace({}, { expression: () => state })
  await drawn(place, { paramrealpath: 'f', datatype: 'long' })
  const isFocused = jest.spyOn(TextInput.prototype as unknown as TextInputInstance, 'isFocused').mockReturnValue(true)
  await fireEvent(box(), 'focus')
  await fireEvent.changeText(box(), '13')
  state.f = { focus: true }
  await act(() => place.commit({ paramrealpath: 'c' }, { c: '' }))
  // What is asked for has come: nothing is left to do when the word has ended.
  expect(state.f.focus).toBe(false)
  isFocused.mockRestore()
  await fireEvent(box(), 'blur')
})

test('a script gets the focus each time it asks, also after it has asked for a field that had it already', async () => {
  const state: Dict = {}
  const place = recordPlace({}, { expression: () => state })
  await drawn(place, { paramrealpath: 'f', datatype: 'string' })
  await fireEvent(box(), 'focus')
  jest.mocked(takeFocus).mockClear()
  for (const times of [1, 2, 3]) {
    state.f = { focus: true }
    await act(() => place.commit({ paramrealpath: 'c' }, { c: '' }))
    expect(takeFocus).toHaveBeenCalledTimes(times)
  }
})

test.each([
  ['white letters are read on the band below', '#ffffff', 'transparent'],
  ['dark ones on a white ground', '#222222', palette.card],
])('in the box of a long text %s', async (_, color, backgroundColor) => {
  const style = { color, borderWidth: 0 }
  await drawn(recordPlace({ f: 'Two lines' }), { paramrealpath: 'f', datatype: 'description', style })
  expect(StyleSheet.flatten(box().parent!.props.style)).toMatchObject({ backgroundColor, borderWidth: 1 })
})

test('a box that is locked in the middle of a long text stays the same one until it is left: nothing typed is lost', async () => {
  const state: Dict = {}
  const place = recordPlace({}, { expression: () => state })
  await drawn(place, { paramrealpath: 'f', datatype: 'string' })
  await fireEvent(box(), 'focus')
  await fireEvent.changeText(box(), 'Deliveries come on working days')
  state.fdisable = 'disable'
  await act(() => place.commit({ paramrealpath: 'c' }, { c: '' }))
  expect(box().props).toMatchObject({ editable: false, multiline: false })
  // The library fires nothing at a locked box; a browser does.
  await act(() => box().props.onBlur({}))
  expect(place.record().f).toBe('Deliveries come on working days')
  expect(box().props.multiline).toBe(true)
})

test.each([
  ['form', undefined],
  ['listRow', 240],
] as const)('a long text locked in a %s: on Android phones nobody scrolls in it', async (kind, maxHeight) => {
  const place = recordPlace({ f: 'Measured again' }, { kind, expression: () => ({ fdisable: 'disable' }) })
  await drawn(place, { paramrealpath: 'f', datatype: 'description' })
  expect(StyleSheet.flatten(box().props.style).maxHeight).toBe(maxHeight)
})

test('what is typed on the last locked box of a form is meant for the lists behind it', async () => {
  const place = recordPlace({}, { expression: () => ({ fdisable: 'disable' }) })
  const [enterNext, lists] = [jest.fn().mockReturnValueOnce(true), jest.mocked(focusNextRow)]
  await drawn({ ...place, enterNext }, { paramrealpath: 'f', datatype: 'long' })
  const goneOn = ['1', 'Tab', '2'].map((key) => {
    box().props.onKeyPress({ nativeEvent: { key } })
    return [enterNext.mock.calls.length, lists.mock.calls.length]
  })
  expect(goneOn).toEqual([
    [1, 0],
    [1, 0],
    [2, 1],
  ])
})

test.each([true, false])('in a browser "next" leads to a day only where there is a keyboard: %s', async (matches) => {
  const system = jest.replaceProperty(Platform, 'OS', 'web')
  Object.assign(window, { matchMedia: () => ({ matches }) })
  await drawn(recordPlace({}), { paramrealpath: 'f', datatype: 'date', lookuptype: '' })
  expect(isTextBox('f')).toBe(matches)
  Reflect.deleteProperty(window, 'matchMedia')
  system.restore()
})

test('a locked value is seen in the colour that a script has given it', async () => {
  const expression = () => ({
    sumdisable: 'disable',
    sumstyle: { css: 'color:red' },
    daydisable: 'disable',
    daystyle: { css: 'color:red' },
  })
  await drawn(
    recordPlace({ sum: '-5', day: '2026-12-24' }, { expression }),
    { paramrealpath: 'sum', datatype: 'decimal' },
    { paramrealpath: 'day', datatype: 'date', lookuptype: '' },
  )
  for (const value of [screen.getByTestId('sum'), screen.getByText('2026-12-24')])
    expect(value).toHaveStyle({ color: 'red' })
})

test.each(['checkbox', 'switch'])(
  'a %s shows what the record says, in whatever way its server writes that',
  async (datatype) => {
    const answers = [1, '1', true, 'true', 'True', 'Y', 0, '0', false, 'false', 'N', '']
    const record = Object.fromEntries(answers.map((answer, at) => [`f${at}`, answer]))
    await drawn(recordPlace(record), ...Object.keys(record).map((paramrealpath) => ({ paramrealpath, datatype })))
    expect(screen.getAllByRole(datatype as 'switch', { checked: true }).map(({ props }) => props.testID)).toEqual(
      Object.keys(record).slice(0, 6),
    )
  },
)

test.each(['checkbox', 'switch'])(
  'a %s that a script has just ticked stays so for who was about to tick it',
  async (datatype) => {
    const place = recordPlace({})
    const given = { paramrealpath: 'given', datatype }
    await drawn(place, given)
    await act(() => place.commit(given, { given: '1' }))
    const { now } = performance
    const pressAfter = async (ms: number) => {
      const at = performance.now() + ms
      performance.now = () => at
      await fireEvent.press(screen.getByTestId('given'))
      return Number(place.record().given)
    }
    expect([await pressAfter(100), await pressAfter(500), await pressAfter(50)]).toEqual([1, 0, 1])
    performance.now = now
  },
)

test('on a phone a text box keeps the focus while something else is pressed: its text is written first', async () => {
  const changed = jest.fn()
  await drawn(
    recordPlace({}, { changed }),
    { paramrealpath: 'qty', datatype: 'number' },
    { paramrealpath: 'vat', datatype: 'switch' },
  )
  await fireEvent(screen.getByTestId('qty'), 'focus')
  await fireEvent.changeText(screen.getByTestId('qty'), '12')
  await fireEvent.press(screen.getByTestId('vat'))
  expect(changed.mock.calls.map(([, values]) => values)).toEqual([{ qty: '12' }, { vat: '1' }])
})

test('a keyboard leaves passwords and codes as they are typed, and helps with words', async () => {
  await drawn(
    recordPlace({}),
    { paramrealpath: 'password', datatype: 'input', rendertype: 'loginInput' },
    { paramrealpath: 'code', datatype: 'barcode' },
    { paramrealpath: 'name', datatype: 'text' },
  )
  const helps = ['password', 'code', 'name'].map((id) => screen.getByTestId(id).props.autoCorrect !== false)
  expect(helps).toEqual([false, false, true])
})

const typeAtPace = async (text: string, pause: number, from = 0) => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(1_000_000)
  const wait = () => clock.mockReturnValue(Date.now() + pause)
  await fireEvent(box(), 'focus')
  for (let end = from + 1; end <= text.length; end++) {
    await fireEvent.changeText(box(), text.slice(0, end))
    wait()
  }
  await fireEvent(box(), 'submitEditing')
  await fireEvent(box(), 'blur')
  clock.mockRestore()
}

test.each([
  ['a code takes the place of the one that a scanner has read before', 'string', 8, true],
  ['a word goes on where somebody has typed', 'string', 120, false],
  ['in a field for codes, another one takes the place of what was typed', 'barcode', 120, true],
])('%s', async (_, datatype, pause, isReplaced) => {
  await drawn(recordPlace({}), { paramrealpath: 'f', datatype })
  await typeAtPace('ST-0417', pause)
  expect(box().props).toMatchObject({ value: 'ST-0417', selectTextOnFocus: isReplaced })
})

test('a code that a scanner hands over as one takes the place of the one before, time after time', async () => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(1_000_000)
  await drawn(recordPlace({}), { paramrealpath: 'f', datatype: 'string' })
  for (const code of ['ST-0417', 'ST-0418', 'ST-0419']) {
    await fireEvent(box(), 'focus')
    await fireEvent.changeText(box(), code)
    await fireEvent(box(), 'submitEditing')
    await fireEvent(box(), 'blur')
    expect(box().props).toMatchObject({ value: code, selectTextOnFocus: true })
    clock.mockReturnValue(Date.now() + 1000)
  }
  clock.mockRestore()
})

test('nor is it joined with the next in a search that has begun with a word', async () => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(1_000_000)
  await drawn(recordPlace({ f: 'lamp' }, { kind: 'criteria' }), { paramrealpath: 'f', datatype: 'string' })
  await fireEvent(box(), 'focus')
  for (const text of ['lampST-0417', 'ST-0418']) {
    await fireEvent.changeText(box(), text)
    await fireEvent(box(), 'submitEditing')
    clock.mockReturnValue(Date.now() + 1000)
  }
  expect(box().props).toMatchObject({ value: 'ST-0418', selectTextOnFocus: true })
  clock.mockRestore()
})

test('a code that was read behind the one before goes with that when it is read once more', async () => {
  await drawn(recordPlace({ f: 'ST-0417' }), { paramrealpath: 'f', datatype: 'string' })
  await typeAtPace('ST-0417ST-0418', 8, 'ST-0417'.length)
  expect(box().props).toMatchObject({ value: 'ST-0417ST-0418', selectTextOnFocus: true })
})

test('a remark whose end a busy device hands over at once is no code: who comes back to it goes on there', async () => {
  const begun = 'The lid is '
  await drawn(recordPlace({ f: begun }), { paramrealpath: 'f', datatype: 'string' })
  await typeAtPace(`${begun}broken`, 8, begun.length)
  expect(box().props).toMatchObject({ value: 'The lid is broken', selectTextOnFocus: false })
})

test.each([true, false])('Enter asks once more where the server has given no answer: %s', async (canAsk) => {
  const place = { ...recordPlace({ f: 'ST-0417' }), canAskAgain: () => canAsk }
  const commit = jest.spyOn(place, 'commit')
  await drawn(place, { paramrealpath: 'f', datatype: 'string' })
  await fireEvent(box(), 'focus')
  await fireEvent(box(), 'submitEditing')
  expect(commit).toHaveBeenCalledTimes(canAsk ? 1 : 0)
})

test('a number that may be below zero can be typed so, on keypads without a minus, too', async () => {
  const changed = jest.fn()
  const place = recordPlace({}, { changed })
  await drawn(place, { paramrealpath: 'degrees', datatype: 'decimal' }, { paramrealpath: 'qty', datatype: 'number' })
  const [degrees, qty] = ['degrees', 'qty'].map((id) => screen.getByTestId(id))
  const sign = () => screen.queryByRole('button', { name: 'Тэмдэг солих' })
  await fireEvent(qty, 'focus')
  expect(sign()).toBeNull()
  await fireEvent(qty, 'blur')
  await fireEvent(degrees, 'focus')
  if (Platform.OS === 'android') {
    expect([degrees, qty].map(({ props }) => props.keyboardType)).toEqual(['numeric', 'number-pad'])
    return
  }
  await fireEvent.press(sign()!)
  await fireEvent.changeText(degrees, '-5')
  await fireEvent.press(sign()!)
  await fireEvent.press(sign()!)
  await fireEvent(degrees, 'blur')
  expect(changed.mock.calls.map(([, values]) => values)).toEqual([{ degrees: '-5' }])
  expect(sign()).toBeNull()
})

type Editor = Record<'onFocus' | 'onBlur', () => Promise<void>> & {
  html: string
  onChange: (html: string) => Promise<void>
  latest: () => Promise<string>
}
const mockEditor = jest.fn((_: Editor) => null)
jest.mock('./html/EditorPage', () => ({ __esModule: true, default: (props: never) => mockEditor(props) }))

test('the editor of a formatted text begins with what is stored, and the record has each change', async () => {
  const place = recordPlace({ dtl: { note: '<p>Hello <b>you</b></p>' } }, { config: () => ({ actiontype: 'insert' }) })
  await drawn(place, { paramrealpath: 'dtl.note', datatype: 'text_editor', lookuptype: '' })
  await waitFor(() => expect(mockEditor).toHaveBeenCalled())
  const { html, onChange, latest, onFocus, onBlur } = mockEditor.mock.lastCall![0]
  expect(html).toBe('<p>Hello <b>you</b></p>')
  await onFocus()
  await onChange('<p>Bye</p>')
  expect(place.record()).toEqual({ dtl: { note: '<p>Bye</p>' } })
  expect(await latest()).toBe('<p>Bye</p>')
  // What comes from the server waits for the end of the word.
  expect(isMidWord()).toBe(true)
  await onBlur()
  expect(isMidWord()).toBe(false)
})

test.each<[string, unknown, string | RegExp]>([['chart', '90', '90']])(
  'a %s without a control of its own shows what can be read of it',
  async (datatype, f, text) => {
    await drawn(recordPlace({ f }), { paramrealpath: 'f', labelname: 'Label', datatype, lookuptype: '' })
    expect(screen.getByText('Label')).toBeTruthy()
    expect(screen.getByText(text)).toBeTruthy()
  },
)

test.each<[string, unknown, string]>([
  ['the month of its day', '2024-02-29 10:00:00', '2024-02'],
  ['this month, where its value is no day', [{ id: 1 }], formatDate(new Date()).slice(0, 7)],
])('a calendar opens at %s, and a press chooses another day', async (_, f, month) => {
  const place = recordPlace({ f })
  await drawn(place, { paramrealpath: 'f', datatype: 'calendar', lookuptype: '' })
  await fireEvent.press(screen.getByTestId(`day-${month}-12`))
  expect(place.record().f).toBe(`${month}-12`)
  // So does a script.
  place.record().f = '2030-07-01'
  await act(async () => place.publish())
  expect(screen.getByRole('button', { name: '2030 оны 7-р сарын 12' })).toBeTruthy()
})

test.each([
  ['the one chosen last', 2, `${new Date().getFullYear() - 2}-03-31`],
  ['today, where that was a birthday', 38, formatDate(new Date())],
])('an empty field for a day and a time shows the day that its button takes: %s', async (_, age, expected) => {
  const march = `${new Date().getFullYear() - age}-03`
  const place = recordPlace({ day: `${march}-07` })
  const fields = { day: 'date', call: 'datetime' }
  await drawn(
    place,
    ...Object.entries(fields).map(([name, datatype]) => ({ paramrealpath: name, datatype, lookuptype: '' })),
  )
  await fireEvent.press(screen.getByTestId('day'))
  await fireEvent.press(screen.getByTestId(`day-${march}-31`))
  await fireEvent.press(screen.getByTestId('call'))
  expect(screen.getByTestId(`day-${expected}`)).toBeSelected()
  await fireEvent.press(screen.getAllByText('Сонгох').at(-1)!)
  expect(place.record().call).toMatch(new RegExp(`^${expected} `))
})

test.each([
  // No hour has 75 minutes.
  ['16', '75', '16:05'],
  ['1630', '', '16:30'],
  ['9:45', '', '09:45'],
  ['945', '', '09:45'],
])('a time can be typed, also in one go: %s %s', async (hour, minute, time) => {
  const place = recordPlace({ f: '08:00:00' })
  await drawn(place, { paramrealpath: 'f', datatype: 'time', lookuptype: '' })
  await toggle()
  for (const [label, keys] of [
    ['Цаг', hour],
    ['Минут', minute],
  ])
    for (const key of keys)
      await fireEvent(screen.getByLabelText(label), 'keyDown', { nativeEvent: { key }, preventDefault() {} })
  await press('Сонгох')()
  expect(place.record().f).toContain(time)
})

test('a birthday leads to the next birthday', async () => {
  const place = recordPlace({ born: '1988-03-07' })
  await drawn(place, { paramrealpath: 'born', datatype: 'date', lookuptype: '' })
  await fireEvent.press(screen.getByTestId('born'))
  await fireEvent.press(screen.getByTestId('day-1988-03-31'))
  // In the next row it is empty.
  place.record().born = ''
  await act(async () => place.publish())
  await fireEvent.press(screen.getByTestId('born'))
  expect(screen.getByTestId('day-1988-03-31')).toBeTruthy()
})

test('the first day of a job leads to its last, however long ago that was', async () => {
  const place = recordPlace({ from: '1998-09-01' }, { row: { group: 'jobs', index: 0 } })
  await drawn(place, ...['from', 'until'].map((name) => ({ paramrealpath: name, datatype: 'date', lookuptype: '' })))
  await fireEvent.press(screen.getByTestId('jobs.0.from'))
  await fireEvent.press(screen.getByTestId('day-1998-09-15'))
  await fireEvent.press(screen.getByTestId('jobs.0.until'))
  expect(screen.getByTestId('day-1998-09-15')).toBeTruthy()
})

test('what narrows a list is a strip of tabs for who does not see it', async () => {
  await drawn(recordPlace({ ...bat }, { kind: 'criteria' }), kinds['choices in a strip'].item)
  expect(screen.getAllByRole('tab')).toHaveLength(2)
})

test('the week above a list narrows it to a day; a second press shows all days again', async () => {
  const place = recordPlace({ f: '2024-03-06' }, { kind: 'criteria' })
  await drawn(place, { paramrealpath: 'f', datatype: 'date', lookuptype: '', rendertype: 'weekCalendarList' })
  const pressThursday = async () => fireEvent.press(screen.getAllByRole('tab')[3])
  await pressThursday()
  expect(place.record().f).toBe('2024-03-07')
  await pressThursday()
  expect(place.record().f).toBe('')
})

test('the place that is there can be chosen again: it stays as it is written, and the change runs', async () => {
  const changed = jest.fn()
  const place = recordPlace({ f: '47.9178, 106.9176' }, { changed })
  await drawn(place, { paramrealpath: 'f', datatype: 'coordinate', rendertype: 'choose' })
  await toggle()
  await press('Сонгох')()
  expect([place.record().f, changed.mock.calls.length]).toEqual(['47.9178, 106.9176', 1])
})

test('a choice that can only be read shows what was chosen, and asks the server for nothing', async () => {
  const asked = jest.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('offline'))
  const field = { paramrealpath: 'f', datatype: 'radio', lookupmetadataid: '7', valuefield: 'ID', displayfield: 'NAME' }
  await drawn(recordPlace({ ...bat }, { config: () => ({ actiontype: 'view' }) }), field)
  expect(screen.getByRole('radio', { name: 'Bat' })).toBeChecked()
  expect(asked).not.toHaveBeenCalled()
  await screen.unmount()
  await drawn(recordPlace({ ...bat }), field)
  await waitFor(() => expect(asked).toHaveBeenCalled())
  asked.mockRestore()
})

test.each([
  ['in a window', { lookuptype: 'combo' }, inSheet('Dulam')],
  ['on the form', { lookuptype: 'label', rendertype: 'checkbox' }, press('Dulam')],
])('one of several choices %s can be given back also when its list offers it no more', async (_, looks, giveBack) => {
  const place = recordPlace({ f: '9,1', fcombo: [{ id: '9', name: 'Dulam' }, bat.fcombo] })
  await drawn(place, { paramrealpath: 'f', choosetype: 'multi', ...looks, ...lookup })
  await giveBack()
  expect(place.record().f).toBe('1')
})

test('a list of choices opens where the chosen one is, also on phones: these measure it before its rows', async () => {
  const data = Array.from({ length: 260 }, (_, at) => ({ id: `${at}`, name: `Name ${at}` }))
  const place = recordPlace({ f: '249', fcombo: { id: '249', name: 'Name 249', rowdata: data[249] } })
  await drawn(place, { paramrealpath: 'f', lookuptype: 'combo', ...lookup, data, lookupdata: data })
  await toggle()
  const went = jest.spyOn(VirtualizedList.prototype as any, 'scrollToOffset')
  const cells = screen.getAllByRole('option').map((option) => option.parent!)
  await act(async () => {
    cells[0].parent!.parent!.props.onContentSizeChange(390, 13_050)
    for (const [at, { props }] of cells.entries())
      props.onLayout({ nativeEvent: { layout: { x: 0, y: at * 50, width: 390, height: 50 } } })
  })
  await waitFor(() => expect(went).toHaveBeenLastCalledWith({ offset: 250 * 50 - 2 * touch, animated: false }))
})

test('readers scan a code that a script looks up, and no other one', async () => {
  const changed = jest.fn()
  const config = () => ({ actiontype: 'view' })
  const place = recordPlace({ f: '1', g: '2' }, { config, changed, expression: () => ({ ffunction: 'lookUp()' }) })
  const code = (name: string) => ({ paramrealpath: name, labelname: name, datatype: 'barcode' })
  await drawn(place, code('f'), code('g'))
  await fireEvent.press(screen.getByRole('button'))
  expect(changed.mock.calls).toEqual([[expect.objectContaining({ paramrealpath: 'f' }), { f: '4006381333931' }]])
})

test('an empty record, as some servers send for nothing, is no text', async () => {
  const kinds = ['string', 'number', 'decimal', 'date', 'datetime', 'time', 'text_editor', 'signature']
  const fields = kinds.map((datatype) => ({ paramrealpath: datatype, datatype, lookuptype: '' }))
  await drawn(recordPlace(Object.fromEntries(kinds.map((kind) => [kind, {}]))), ...fields)
  expect(screen.queryByText(/object/)).toBeNull()
  expect(screen.queryByDisplayValue(/object/)).toBeNull()
})

test('a default of the template is kept in the record', async () => {
  const place = recordPlace({ a: '', b: '0' })
  const withDefault = { defaultdata: 'N/A', datatype: 'string' }
  await drawn(place, { paramrealpath: 'a', ...withDefault }, { paramrealpath: 'b', ...withDefault })
  expect(place.record()).toEqual({ a: 'N/A', b: '0' })
})

test('who presses a choice of a strip several times at once has chosen it, and takes it back by a later press', async () => {
  const place = recordPlace({ f: '' })
  await drawn(place, { paramrealpath: 'f', lookuptype: 'button', ...lookup })
  const clock = jest.spyOn(performance, 'now')
  for (const at of [1000, 1200, 1400]) {
    clock.mockReturnValue(at)
    await press('Bat')()
  }
  expect(place.record()).toMatchObject(bat)
  clock.mockReturnValue(2000)
  await press('Bat')()
  expect(place.record()).toMatchObject(noChoice)
  // What a script has just chosen stays so for who was about to choose it.
  clock.mockReturnValue(3000)
  await act(() => place.commit({ paramrealpath: 'f' }, bat))
  clock.mockReturnValue(3100)
  await press('Bat')()
  clock.mockRestore()
  expect(place.record()).toMatchObject(bat)
})

test('a time is also chosen by turning its columns, but not by a phone that sets them to their place', async () => {
  const place = recordPlace({ f: '18:50:00' })
  await drawn(place, { paramrealpath: 'f', datatype: 'time', lookuptype: '' })
  await toggle()
  const comesTo = (label: string, y: number) =>
    fireEvent.scroll(screen.getByLabelText(label), { nativeEvent: { contentOffset: { x: 0, y } } })
  await comesTo('Минут', 0)
  await fireEvent(screen.getByLabelText('Цаг'), 'touchStart')
  await comesTo('Цаг', 7 * 44)
  await press('Сонгох')()
  expect(place.record().f).toContain('07:50')
})

test('a default of the template that is no date, time or number is shown in such a field, and not kept', async () => {
  const place = recordPlace({ a: '', b: '', c: '', d: '' })
  const kinds = { a: ['bigdecimal', '0₮'], b: ['date', 'Огноо'], c: ['time', '--'] }
  const fields = Object.entries(kinds).map(([paramrealpath, [datatype, defaultdata]]) => ({
    paramrealpath,
    datatype,
    defaultdata,
    lookuptype: '',
  }))
  // A template shows this one as a text.
  const shown = { paramrealpath: 'd', datatype: 'text', defaultdata: '-:-', lookuptype: '' }
  place.config = () => ({ showFields: [{ paramrealpath: 'd', datatype: 'time' }] })
  await drawn(place, ...fields, shown)
  expect(screen.getByPlaceholderText('0₮')).toBeTruthy()
  for (const text of ['Огноо', '--', '-:-']) expect(screen.getByText(text)).toBeTruthy()
  expect(place.record()).toEqual({ a: '', b: '', c: '', d: '' })
})

test('a number is typed as one also where a template makes a plain box of it; what is none stays there to be mended', async () => {
  const place = recordPlace(
    { f: '3' },
    { config: () => ({ showFields: [{ paramrealpath: 'f', datatype: 'decimal' }] }) },
  )
  await drawn(place, {
    paramrealpath: 'f',
    labelname: 'Litres',
    datatype: 'input',
    rendertype: 'input',
    lookuptype: '',
  })
  expect(box().props.keyboardType).toMatch(/decimal-pad|numeric/)
  await type('7,5')()
  expect([place.record().f, box().props.value]).toEqual(['7.5', '7.50'])
  await type('7 or 8')()
  expect([place.record().f, box().props.value, box().props['aria-invalid']]).toEqual(['7.5', '7 or 8', true])
  expect(jest.mocked(showToast).mock.calls).toEqual([[expect.stringContaining('7 or 8')]])
  expect(unreadIn((one) => one === place)).toContain('Litres')
  await type('8')()
  expect([place.record().f, unreadIn(() => true)]).toEqual(['8', undefined])
})

test('a number 0 that a script has counted is shown, whichever way a field is described', async () => {
  const place = recordPlace({ a: 0, b: 0 })
  await drawn(
    place,
    { paramrealpath: 'a', labelname: 'A', datatype: 'long', lookuptype: '' },
    { paramrealpath: 'b', fieldpath: 'b', labelname: 'B', datatype: 'long', lookuptype: '' },
  )
  expect(['A', 'B'].map((label) => screen.getByLabelText(label).props.value)).toEqual(['0', '0'])
})

test.each(['criteria', 'kpi'] as const)(
  'what is typed into one of the kind "%s" is no matter of a number with its name',
  async (kind) => {
    const numbers = [{ paramrealpath: 'f', datatype: 'decimal' }]
    const config = () => ({
      showFields: numbers,
      ShowColumn: numbers,
      isDataView: kind === 'criteria' ? ('1' as const) : ('0' as const),
    })
    const place = recordPlace({ f: '' }, { kind, config })
    await drawn(place, { paramrealpath: 'f', datatype: 'string', rendertype: 'input', lookuptype: '' })
    await type('Good')()
    expect(place.record().f).toBe('Good')
  },
)

test('the texts around a choice also stand around the question for one', async () => {
  const field = { paramrealpath: 'f', lookuptype: 'combo', ...lookup, postfix: '<  ', prefix: '  >' }
  for (const [record, text] of [
    [{ ...bat }, '<  Bat  >'],
    [{}, '<  Сонгох  >'],
  ] as const) {
    await drawn(recordPlace(record), field)
    expect(screen.getByText(text)).toBeTruthy()
    await screen.unmount()
  }
})

test.each([{ datatype: 'radio' }, { lookuptype: 'button' }, { lookuptype: 'label' }])(
  'where servers write numbers, 0 can be chosen, too: %p',
  async (kind) => {
    const taxes = [0, 10].map((percent) => ({ id: percent, name: percent }))
    const place = recordPlace({})
    await drawn(place, { paramrealpath: 'f', ...kind, ...lookup, data: taxes, lookupdata: taxes })
    await press('0')()
    expect(place.record().f).toBe('0')
  },
)

test('a count is shown as it is typed, and there is none where 0 is typed', async () => {
  const counter = { paramrealpath: 'f', datatype: 'button', lookuptype: '', rendertype: 'counterButton' }
  await drawn(recordPlace({ f: '2.000000' }), counter)
  expect(box().props.value).toBe('2')
  await screen.unmount()
  await drawn(recordPlace({ f: '' }), counter)
  await type('0')()
  expect(screen.queryByTestId('f')).toBeNull()
})

test('quick presses on the basket count like those on the plus that comes in its place', async () => {
  const place = recordPlace({ f: '0' })
  await drawn(place, { paramrealpath: 'f', datatype: 'button', lookuptype: '', rendertype: 'counterButton' })
  for (const currentTarget of ['basket', 'plus', 'plus'])
    await fireEvent.press(screen.getByTestId('f-plus'), { currentTarget, nativeEvent: { pageX: 300, pageY: 700 } })
  expect(place.record().f).toBe(3)
})

test('in a narrow column neither a count nor the basket in its place is wider than that', async () => {
  for (const [f, part] of [
    ['0', 'f-plus'],
    ['2', 'f'],
  ]) {
    await drawn(recordPlace({ f }), {
      paramrealpath: 'f',
      datatype: 'button',
      lookuptype: '',
      rendertype: 'counterButton',
    })
    const button = screen.getByTestId(part)
    const { width, maxWidth } = StyleSheet.flatten((f === '0' ? button : button.parent!).props.style)
    expect({ width, maxWidth }).toEqual({ width: 150, maxWidth: '100%' })
    await screen.unmount()
  }
})

test('the names of choices with colours of their own can be read on these', async () => {
  const lookupdata = [
    { ...rows[0], viewcolor: '#111111' },
    { ...rows[1], viewcolor: '#ffe9c0' },
    { id: '3', name: 'Dorj', viewcolor: 'null' },
  ]
  await drawn(recordPlace({}), { paramrealpath: 'f', lookuptype: 'label', ...lookup, data: lookupdata, lookupdata })
  const colors = ['Bat', 'Saran'].map((name) => StyleSheet.flatten(screen.getByText(name).props.style).color)
  expect(colors).toEqual([palette.card, palette.ink])
  expect(StyleSheet.flatten(screen.getByText('Dorj').parent!.props.style).backgroundColor).toBe(palette.card)
})

test('a long text that can only be read is shown to its end; one that is typed has one line', async () => {
  const f = 'Deliveries come on working days'
  for (const [actiontype, multiline] of [
    ['view', true],
    ['insert', false],
  ] as const) {
    await drawn(recordPlace({ f }, { config: () => ({ actiontype }) }), { paramrealpath: 'f', datatype: 'string' })
    expect(screen.getByTestId('f').props.multiline).toBe(multiline)
    await screen.unmount()
  }
})

test.each([
  ['can be read where no list opens', undefined, undefined],
  ['end after two lines where a template keeps the box small', { maxHeight: 45 }, 2],
])('the names of all that was chosen %s', async (_, style, lines) => {
  const names = Array.from({ length: 12 }, (_, index) => `Participant ${index}`).join(', ')
  const field = {
    paramrealpath: 'f',
    lookuptype: 'combo',
    lookupmetadataid: '7',
    valuefield: 'ID',
    displayfield: 'NAME',
    style,
  }
  await drawn(
    recordPlace({ f: '1', fcombo: { id: '1', name: names } }, { config: () => ({ actiontype: 'view' }) }),
    field,
  )
  expect(screen.getByText(names).props.numberOfLines).toBe(lines)
})

test('an icon button tells which rows are in the basket', async () => {
  const button = { paramrealpath: 'f', datatype: 'button', lookuptype: '', rendertype: 'iconButton', title: 'Take' }
  await render(
    <Provider store={AppStore}>
      <PlaceContext.Provider value={recordPlace({ id: '7' })}>
        <Field field={button} />
      </PlaceContext.Provider>
    </Provider>,
  )
  for (const [rows, marked] of [
    [[{ id: '8' }, { id: 7 }], 1],
    [[{ id: '8' }], 0],
  ] as const) {
    await act(async () => AppStore.dispatch(setBasketCount(rows.length, [...rows])))
    expect(screen.queryAllByRole('button', { selected: true })).toHaveLength(marked)
  }
})

test('a button that is at work keeps its place for the keyboard, and takes no second press', async () => {
  let end = () => {}
  const press = jest.fn(() => new Promise<void>((done) => (end = done)))
  const button = { paramrealpath: 'f', datatype: 'button', lookuptype: '', labelname: 'Count' }
  await render(
    <Provider store={AppStore}>
      <PlaceContext.Provider value={Object.assign(recordPlace({}), { press })}>
        <Field field={button} />
      </PlaceContext.Provider>
    </Provider>,
  )
  const counts = []
  for (const isEnded of [false, false, true]) {
    if (isEnded) await act(async () => end())
    await fireEvent.press(box())
    expect(box()).toBeEnabled()
    counts.push(press.mock.calls.length)
  }
  expect(counts).toEqual([1, 1, 2])
})
