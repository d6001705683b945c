import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ReactElement } from 'react'
import { StyleSheet } from 'react-native'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { openLink } from '@/platform/links'
import { type FieldPlace, PlaceContext, recordPlace } from '../../field/place'
import { RenderText, TextUrl } from '..'
import { richText } from '../richText'
import { shownText } from './shownText'

jest.mock('@/platform/links', () => ({ openLink: jest.fn() }))

const inPlace = (place: FieldPlace, element: ReactElement) => (
  <PlaceContext.Provider value={place}>{element}</PlaceContext.Provider>
)
const field = (members: FieldMeta = {}): FieldMeta => ({
  paramrealpath: 'a',
  fieldpath: 'a',
  datatype: 'string',
  ...members,
})

test.each<[string, unknown, FieldMeta, string]>([
  ['a text', 'x', {}, 'x'],
  ['a plain number', 5, { fieldpath: '', datatype: '', defaultdata: '-' }, '5'],
  ['the default of an empty value', '', { defaultdata: '-' }, '-'],
  ['the text "0"', '0', { defaultdata: '-' }, '0'],
  ['the beginning of a long text', 'abcdef', { valueLength: 3 }, 'abc'],
  ['a chosen row in place of its id', { id: 1, rowdata: { code: 'K1' } }, { displayfield: 'Code' }, 'K1'],
  ['a flag that a script has set', true, { datatype: 'boolean' }, 'Тийм'],
  ['nothing of a record without a name', {}, {}, ''],
])('shows %s', (_, a, members, expected) => {
  expect(shownText(recordPlace({ a }), field(members))).toBe(expected)
})

test.each([
  ['radio', { id: '1', name: 'Bat' }, 'Bat'],
  [
    'combo',
    [
      { id: '1', name: 'Bat' },
      { id: '2', name: 'Saran' },
    ],
    'Bat, Saran',
  ],
])('shows what was chosen in a lookup of kind %s', (lookuptype, acombo, expected) => {
  expect(shownText(recordPlace({ a: '1,2', acombo }), field({ lookuptype }))).toBe(expected)
})

test("a template's text is written as the screen's own field says", () => {
  const config: ScreenConfig = { isDataView: '1', ShowColumn: [field({ datatype: 'bigdecimal' })] }
  const place = recordPlace({ a: '1234.5' }, { kind: 'listRow', config: () => config })
  expect(shownText(place, field({ datatype: 'text' }))).toBe('1,234.50')
  expect(shownText(place, field({ datatype: 'text', texttype: 'currency' }))).toBe('1,234.5₮')
})

test('a text follows its record', async () => {
  const record: Dict = { a: 'one' }
  const place = recordPlace(record)
  await render(inPlace(place, <RenderText item={field()} />))
  record.a = 'two'
  await act(async () => place.publish())
  expect(screen.getByText('two')).toBeTruthy()
})

test('the cells of a list watch nothing', async () => {
  const subscribe = jest.fn(() => () => {})
  await render(inPlace(recordPlace({ a: 'one' }, { kind: 'listRow', subscribe }), <RenderText item={field()} />))
  expect(screen.getByText('one')).toBeTruthy()
  expect(subscribe).not.toHaveBeenCalled()
})

test.each([
  ['open-call', '99112233', 'tel:99112233'],
  ['open-email', 'a@b.mn', 'mailto:a@b.mn'],
  ['open-web', 'erp.mn', 'http://www.erp.mn'],
  ['open-web', 'www.erp.mn', 'http://www.erp.mn'],
  ['open-web', 'https://erp.mn/x', 'https://erp.mn/x'],
])('an icon opens its value by %s', async (onPress, a, address) => {
  const item = field({ rendertype: 'iconLabel', labelname: 'Contact', pressable: '1', onPress })
  await render(inPlace(recordPlace({ a }), <RenderText item={item} />))
  await fireEvent.press(screen.getByRole('button', { name: 'Contact' }))
  expect(openLink).toHaveBeenLastCalledWith(address)
  await render(inPlace(recordPlace({}), <RenderText item={item} />))
  expect(screen.queryByRole('button')).toBeNull()
})

test('a link shows its label and opens its value', async () => {
  await render(inPlace(recordPlace({ a: 'https://erp.mn' }), <TextUrl item={field({ labelname: 'Rules' })} />))
  await fireEvent.press(screen.getByText('Rules'))
  expect(openLink).toHaveBeenLastCalledWith('https://erp.mn')
})

test.each([
  ['stands in the colour of the state, with a text that can be read on it', '#FFEB3B', '#FFEB3B', '#1F2933'],
  ['keeps its own colours beside a state whose colour is none', 'FFEB3B', 'blue', '#fff'],
])('a badge %s', async (_, wfmstatuscolor, backgroundColor, color) => {
  const item = field({ rendertype: 'title', style: { color: '#fff' }, containerStyle: { backgroundColor: 'blue' } })
  const place = recordPlace({ a: 'New', wfmstatuscolor }, { kind: 'listRow', config: () => ({ isDataView: '1' }) })
  await render(inPlace(place, <RenderText item={item} />))
  const text = screen.getByText('New')
  expect(text).toHaveStyle({ color })
  expect(text.parent).toHaveStyle({ backgroundColor })
})

const inList = (a: unknown, members: FieldMeta, opens = true) =>
  render(inPlace(recordPlace({ a }, { kind: 'listRow', opens: () => opens }), <RenderText item={field(members)} />))

const long = 'Хүргэлтийг ажлын өдрүүдэд хийнэ. '.repeat(20).trim()
test.each<[string, FieldMeta, boolean, number | undefined]>([
  ['that shares its line ends after the third', {}, true, 3],
  ['that could be a recording ends there, too', { rendertype: 'textOrAudio' }, true, 3],
  ['beside a button for more ends there, too', { rendertype: 'textMoreButton' }, true, 3],
  ['with a line of its own ends after the fourth', { rowItemCount: 1 }, true, 4],
  ['that no press shows in full is all there', { rowItemCount: 1 }, false, undefined],
  ['ends where its slot does', { style: { fontSize: 10, maxHeight: 15 }, containerStyle: { height: '100%' } }, true, 1],
])('a long text in a list %s', async (_, members, opens, lines) => {
  await inList(long, members, opens)
  expect(screen.getByText(long).props.numberOfLines).toBe(lines)
})

test.each([
  ['24500.75', '24,500.75', true],
  ['-123456789012345', '-123,456,789,012,345.00', false],
])(
  'the amount %s is never cut: it has room for a second line, and gets smaller where it is long',
  async (value, shown, keepsSize) => {
    await inList(value, { datatype: 'bigdecimal', style: { fontSize: 16, maxHeight: 24 } })
    const amount = screen.getByText(shown)
    expect(amount.props.numberOfLines).toBeUndefined()
    expect(amount).not.toHaveStyle({ maxHeight: 24 })
    expect(StyleSheet.flatten(amount.props.style).fontSize === 16).toBe(keepsSize)
  },
)

test('a date is never cut either: in a narrow place it goes on in the next line', async () => {
  await inList('2026-12-23', { style: { fontSize: 16, maxHeight: 24 } })
  const date = screen.getByText('2026-12-23')
  expect([date.props.numberOfLines, StyleSheet.flatten(date.props.style)]).toMatchObject([undefined, { fontSize: 16 }])
})

test('in the place of a coloured button a text can be read', async () => {
  await inList('New', { style: { color: '#1F2933' }, containerStyle: { backgroundColor: '#B8500F' } })
  expect(screen.getByText('New')).toHaveStyle({ color: '#FFFFFF' })
})

test.each(['2026-12-23', '2026.12.23', '2026/12/23'])('the day of %s stands apart', async (a) => {
  await inList(a, { rendertype: 'datesplit' })
  expect([screen.getByText('12-р сар'), screen.getByText('23')]).toHaveLength(2)
})

test('the hour below a day has the colour of the month above it', async () => {
  await inList('2026-12-23 14:30', { rendertype: 'datesplit', monthStyle: { color: '#FFFFFF' } })
  expect(screen.getByText('14:30')).toHaveStyle({ color: '#FFFFFF' })
})

// Work that grows faster than the text would take an hour here.
test.each(['\t', 'A', '<A ', ' \n'])('markup with a million signs of %j is read at once', (sign) => {
  expect(richText(`<b>x</b>${sign.repeat(1_000_000 / sign.length)}`)).toHaveProperty('0.props.children', 'x')
})

test('of a text that no screen holds, a list draws the beginning', () => {
  const text = 'x'.repeat(1_000_000)
  const shown = (kind: 'listRow' | 'form') => shownText(recordPlace({ a: text }, { kind }), field()).length
  expect([shown('listRow') < 20_000, shown('form')]).toEqual([true, text.length])
})

test('digits without an end are no amount', async () => {
  await inList('1'.repeat(200), {})
  expect(screen.getByText(/^1+$/).props.numberOfLines).toBe(3)
})

test('markup in a list is read as one text, which ends like any other', async () => {
  await inList('<p>Bolor &amp; <b>sons</b></p><p style="color: red">Darkhan</p>', {})
  expect(screen.getByText('Bolor & ').parent?.props.numberOfLines).toBe(3)
  expect(screen.getByText(/Darkhan/).props.children).toBe('\nDarkhan')
  expect(screen.getByText(/Darkhan/)).toHaveStyle({ color: 'red' })
})
