import { Platform } from 'react-native'
import { serverData } from '@/core/request'
import type { Dict, FieldMeta } from '@/core/types'
import { getLookUpData } from '@/session'
import { stepCount, typedCount } from '../abilities/counts'
import { criteriaPlace, recordPlace } from '../field'
import { addMonths, weeksOf } from './dates/days'
import { extendRange } from './dates/FilterCalendarModal'
import { chooseRow, chosenRows } from './lookup/choice'
import { criteriaOf, getlookupCriteria } from './lookup/criteria'
import { lookupList } from './lookup/lookupList'
import { loadRows, narrowingOf, type SearchMode } from './lookup/rows'
import { readNumber, typedNumber } from './text/numbers'
import { amountToEdit, typedText } from './text/textRules'

jest.mock('@/session', () => ({ ...jest.requireActual('@/session'), getLookUpData: jest.fn() }))
jest.mock('@/core/request', () => ({ serverData: jest.fn() }))

// What one reader makes of a text in the kinds of number: a whole one, one of digits alone, and two kinds of amounts.
test.each<[text: string, long?: string, number?: string, decimal?: string, bigdecimal?: string]>([
  ['200 000', '200000', '200000', '200000', '200000'],
  ['12\u202f000,5', undefined, undefined, '12000.5', '12000.5'],
  ['1,200', '1200', '1200', '1200', '1200'],
  ['1,234,567.50₮', undefined, undefined, '1234567.50', '1234567.50'],
  ['1.234,5', undefined, undefined, '1234.5', '1234.5'],
  ['7,5', undefined, undefined, '7.5', '7.5'],
  ['0,125', undefined, undefined, '0.12', '0.125'],
  ['.5', undefined, undefined, '0.5', '0.5'],
  ['7.', '7', '7', '7', '7'],
  ['5.00', '5', '5', '5.00', '5.00'],
  ['-5', '-5', '5', '-5', undefined],
  ['-12.00', '-12', '12', '-12.00', undefined],
  ['007', '007', '007', '007', '007'],
  // Twelve thousand, or one and a fifth.
  ['1,2000', undefined, '12000', undefined, undefined],
  ['1.2.3', undefined, '123', undefined, undefined],
  ['12\t500', undefined, '12500', undefined, undefined],
  ['9911-2233', undefined, '99112233', undefined, undefined],
  ['2,5 кг', undefined, undefined, undefined, undefined],
  ['2,5кг.', undefined, undefined, undefined, undefined],
  ['1,250 кг', undefined, '1250', undefined, undefined],
  ['Утас. 99112233', undefined, '99112233', undefined, undefined],
  ['abc', undefined, undefined, undefined, undefined],
  ['  ', '', '', '', ''],
])('of the text %p numbers are made only where it can be nothing else', (text, ...expected) => {
  const kinds = ['long', 'number', 'decimal', 'bigdecimal']
  expect(kinds.map((datatype) => readNumber(text, { datatype }))).toEqual(kinds.map((_, at) => expected[at]))
})

test.each<[datatype: string, steps: string[], expected: string | undefined]>([
  ['decimal', ['7', '7,', '7,5', '7,', '7,3'], '7.3'],
  ['bigdecimal', ['12,5', '112,5'], '112.5'],
  ['bigdecimal', ['1234,56', '1234,5'], '1234.5'],
  ['number', ['1', '1,', '1,2', '1,20', '1,200'], '1200'],
  ['integer', ['2', '2.', '2.5'], undefined],
  ['decimal', ['12.34', '12.345'], '12.34'],
  ['bigdecimal', ['-', '5'], '5'],
  ['decimal', ['-', '-1', '-1x', '-1,5'], '-1.5'],
  // Keyboards have a minus and a dash beside the hyphen.
  ['decimal', ['−', '−1', '−18', '−18,', '−18,5'], '-18.5'],
  ['long', ['–', '–5'], '-5'],
  // Arabic, Persian and Chinese keyboards have digits of their own.
  ['long', ['٣', '3٠'], '30'],
  ['decimal', ['۱۲', '12٫', '12.۵'], '12.5'],
  ['number', ['３', '3５'], '35'],
  // A letter that is typed over the selected amount takes that away, and is not taken itself.
  ['long', ['25', 'a', '1', '12'], '12'],
  ['long', ['200', '200 ', '200 0', '200 000'], '200000'],
])('a %s field keeps what was typed while it is corrected: %p', (datatype, steps, expected) => {
  const typed = steps.reduce((before, text) => typedNumber(text, before, { datatype }), '')
  expect(readNumber(typed, { datatype })).toBe(expected)
})

test('where the number pad has a comma only, one that is typed is the point; pasted amounts stay as they are', () => {
  const written = jest.spyOn(Number.prototype, 'toLocaleString').mockReturnValue('1,5')
  const typed = (text: string, datatype: string) =>
    [...text].reduce((before, _, at) => {
      const box = before + text[at]
      return typedNumber(box, before, { datatype })
    }, '')
  const read = (text: string, datatype: string) => readNumber(text, { datatype })
  expect([read(typed('1,250', 'bigdecimal'), 'bigdecimal'), read(typed('12,5', 'decimal'), 'decimal')]).toEqual([
    '1.250',
    '12.5',
  ])
  expect(read(typed('1,250,000', 'bigdecimal'), 'bigdecimal')).toBe('1250000')
  expect([
    read(typed('1,250', 'long'), 'long'),
    read(typedNumber('1,250', '', { datatype: 'decimal' }), 'decimal'),
  ]).toEqual(['1250', '1250'])
  // In a browser a phone has the same pad, and a computer's keyboard both marks.
  const system = jest.replaceProperty(Platform, 'OS', 'web')
  const inBrowser = [false, true].map((matches) => {
    Object.assign(window, { matchMedia: () => ({ matches }) })
    return read(typed('24,365', 'bigdecimal'), 'bigdecimal')
  })
  Reflect.deleteProperty(window, 'matchMedia')
  system.restore()
  written.mockRestore()
  expect(inBrowser).toEqual(['24.365', '24365'])
})

test('a correction keeps the lines of a text and the minus of an amount', () => {
  expect([typedText('a\nbc', 'a\nb'), typedText('a\r\nb\nc')]).toEqual(['a\nbc', 'a b c'])
  const amount = { datatype: 'bigdecimal' }
  expect([typedNumber('-1,234', '-1,23', amount, -1), readNumber('-1,234.5', amount, -1234)]).toEqual([
    '-1,234',
    '-1234.5',
  ])
})

test('an amount is corrected in digits, however small it is', () => {
  expect([5e-7, '-4.2e-7', -7.1e-15, 0.1 + 0.2].map(amountToEdit)).toEqual(['0.0000005', '-0.00000042', '', '0.3'])
  expect([12.5, '1.2345678E7'].map(amountToEdit)).toEqual(['12.5', '12345678'])
})

test('counts are whole numbers from 0 on', () => {
  expect(['', 0, '3', 2.7].map((count) => stepCount(count, 'plus'))).toEqual([1, 1, 4, 3])
  expect(['', '1', 0.5, 3].map((count) => stepCount(count, 'minus'))).toEqual([0, 0, 0, 2])
  expect(['', '12', '1 200', '7.9', '1+2', '-5', 'abc'].map(typedCount)).toEqual([0, 12, 1200, 7, 1, 0, undefined])
})

test('days are local, and a month keeps its last day', () => {
  expect(addMonths('2024-01-31', 1)).toBe('2024-02-29')
  expect(addMonths('2024-03-31', -13)).toBe('2023-02-28')
  const weeks = weeksOf('2024-03-07')
  expect([weeks[0][0], weeks.at(-1)!.at(-1), weeks.length]).toEqual(['2024-02-26', '2024-03-31', 5])
})

test('a range begins anew before its start, and after its end', () => {
  const range = ['05-10', '05-03', '05-12', '05-20'].map((day) => `2024-${day}`)
  const first = extendRange(extendRange(undefined, range[0]), range[1])
  expect(first).toEqual({ start: '2024-05-03' })
  const whole = extendRange(first, range[2])
  expect(whole).toEqual({ start: '2024-05-03', end: '2024-05-12' })
  expect(extendRange(whole, range[3])).toEqual({ start: '2024-05-20' })
})

const customer: FieldMeta = {
  paramrealpath: 'customerid',
  parampath: 'customerId',
  valuefield: 'ID',
  displayfield: 'Name',
  lookupmetadataid: '15',
}

test('a field for several rows takes them and gives them back', async () => {
  // Servers also write blanks behind the commas.
  const place = recordPlace({ customerid: '1, 12' })
  const several = { ...customer, choosetype: 'multi' }
  await chooseRow(place, several, { id: 5, name: 'E' })
  expect(place.record()).toMatchObject({ customerid: '1,12,5' })
  await chooseRow(place, several, { id: 1, name: 'A' })
  expect(place.record().customerid).toBe('12,5')
  expect(chosenRows(place, several).map(({ name }) => name)).toEqual([undefined, 'E'])
})

test('a field that only filters keeps no choice, but one for several rows has to', async () => {
  const filter = { ...customer, jsonConfig: { isFilterField: '1' } }
  for (const [field, kept] of [
    [filter, undefined],
    [{ ...filter, choosetype: 'multi' }, '1,2'],
    [{ ...customer, jsonConfig: { isFilterField: '0' } }, '2'],
  ] as const) {
    const place = recordPlace({})
    for (const id of [1, 2]) await chooseRow(place, field, { id })
    expect(place.record().customerid).toBe(kept)
  }
})

test('taking a choice back leaves empty texts, never the text "undefined"', async () => {
  const place = recordPlace({ customerid: '1', customeridcombo: { id: '1', name: 'A' } })
  await chooseRow(place, customer, null)
  expect(place.record()).toEqual({ customerid: '', customeridcombo: '' })
})

test('a lookup follows scripts and the fields that its metadata ties it to', () => {
  const expression: Dict = { customeridlookupCriteria: { type: 'A', city: 'UB' }, dtl: { 1: {} } }
  const LookupParamConfig = [
    { fieldpath: 'customerId', parampath: 'BranchId', parammetadatacode: 'TYPE' },
    { fieldpath: 'dtl.itemid', parampath: 'order.kind', parammetadatacode: 'kind' },
  ]
  const config = () => ({ LookupParamConfig })
  const form = recordPlace({ branchid: '9' }, { expression: () => expression, config })
  const is = (operand: unknown) => ({ 0: { operator: '=', operand } })
  expect(getlookupCriteria(form, customer)).toEqual({ type: is('9'), city: is('UB') })
  const valueAt = (path: string) => (path === 'dtl.kind' ? 'x' : undefined)
  const row = recordPlace({}, { kind: 'groupRow', row: { group: 'dtl', index: 0 }, config, valueAt })
  const item = { paramrealpath: 'dtl.itemid', parampath: 'dtl.itemid' }
  expect(getlookupCriteria(row, item)).toEqual({ kind: is('x') })
  // What a script has set for the row's own field replaces the rest; to lock or hide something narrows nothing.
  const after = (ofRow: Dict) => criteriaOf({ ...row, expression: () => ({ dtl: { 0: ofRow } }) }, item)
  expect([{ itemidlookupCriteria: { city: 'UB' } }, { pricedisable: 'disable' }].map(after)).toEqual([
    { city: is('UB') },
    { kind: is('x') },
  ])
  // Lists of indicators are narrowed by both.
  const ofIndicator = { ...item, lookupindicatorid: '7', mapcriteria: [{ trgcolumnname: 'KIND', srccolumnname: 'k' }] }
  const narrowed = {
    ...row,
    record: () => ({ k: 'y' }),
    expression: () => ({ dtl: { 0: { itemidlookupCriteria: { city: 'UB' } } } }),
  }
  expect(criteriaOf(narrowed, ofIndicator)).toEqual({ city: is('UB'), kind: is('y') })
})

test.each([
  ['0', '0'],
  [0, '0'],
  [new Date(2026, 11, 24), '2026-12-24'],
])('a list follows a 0, be it a text or a number, and the day that a script has written: %p', (kind, operand) => {
  const LookupParamConfig = [{ fieldpath: 'customerid', parampath: 'kind', parammetadatacode: 'KIND' }]
  const attrLink = [{ paramrealpath: 'Kind', datatype: 'date' }]
  const place = recordPlace({ kind }, { config: () => ({ LookupParamConfig, attrLink }) })
  const mapcriteria = [{ trgcolumnname: 'KIND', srccolumnname: 'kind' }]
  const narrowed = { kind: { 0: { operator: '=', operand } } }
  expect(narrowingOf(place, customer)).toEqual(narrowed)
  expect(narrowingOf(place, { ...customer, lookupindicatorid: '7', mapcriteria })).toEqual(narrowed)
})

test('a filter of a list follows what another one begins with, then what is chosen there, and nothing once that is emptied', async () => {
  const branch: FieldMeta = { paramrealpath: 'branchid', defaultvalue: { id: '9', name: 'Main' } }
  const LookupParamConfig = [{ fieldpath: 'customerid', parampath: 'BranchId', parammetadatacode: 'branch' }]
  const place = criteriaPlace({ isDataView: '1', Criteria: [branch, customer], LookupParamConfig }, jest.fn())
  const narrowedBy = () => getlookupCriteria(place, customer).branch
  expect(narrowedBy()).toEqual({ 0: { operator: '=', operand: '9' } })
  for (const id of ['3', '']) {
    await place.commit(branch, { branchid: id, branchidcombo: id && { id, name: 'Other' } })
    expect(narrowedBy()).toEqual({ 0: { operator: '=', operand: id } })
  }
})

test('the server is asked with the names that metadata spells, and says what went wrong', async () => {
  jest.mocked(getLookUpData).mockResolvedValue({ 0: { id: 1 }, paging: {} } as never)
  const place = recordPlace({})
  expect(await loadRows(place, customer, { text: 'b', mode: 'name' })).toEqual([{ id: 1 }])
  expect(jest.mocked(getLookUpData).mock.calls[0].slice(0, 2)).toEqual([
    '15',
    { Name: { 0: { operator: 'LIKE', operand: '%b%' } } },
  ])
  await loadRows(place, customer, undefined, { indicatorId: '9' })
  expect(jest.mocked(getLookUpData)).toHaveBeenLastCalledWith('15', { indicatorId: '9' }, { size: 300, quiet: true })
  jest.mocked(serverData).mockResolvedValue({ response: { status: 'error', text: 'no' } })
  await expect(loadRows(place, { ...customer, lookupindicatorid: '7' })).rejects.toThrow('no')
})

const rowsOf = (...names: string[]) => names.map((name, id) => ({ id, name }))

/** A server whose answers come when the test says so. */
const openList = (topic = () => '') => {
  const questions: { search?: { text: string; mode: SearchMode }; answer(rows: Dict[]): void; fail(): void }[] = []
  const list = lookupList({
    ask: (search) =>
      new Promise((resolve, reject) => {
        questions.push({ search, answer: resolve, fail: () => reject(new Error('down')) })
      }),
    topic,
    member: (mode) => mode,
  })
  list.open()
  const settled = () => jest.advanceTimersByTimeAsync(300)
  const names = () => list.state().rows.map(({ name }) => name)
  return { list, questions, settled, names }
}

describe('the rows of a lookup', () => {
  beforeEach(() => void jest.useFakeTimers())
  afterEach(() => void jest.useRealTimers())

  test('are searched here; the server is asked only for what is not', async () => {
    const { list, questions, settled, names } = openList()
    questions[0].answer(rowsOf('Abc', 'Xyz'))
    await settled()
    list.search('ab ')
    await settled()
    expect([names(), questions.length]).toEqual([['Abc'], 1])
    list.search(' q')
    await settled()
    expect(questions[1].search).toEqual({ text: 'q', mode: 'name' })
    list.search('')
    expect(names()).toEqual(['Abc', 'Xyz'])
  })

  test('of another customer are not shown while the right ones are on their way', async () => {
    let customer = '1'
    const { list, questions, settled, names } = openList(() => customer)
    questions[0].answer(rowsOf('Abc'))
    await settled()
    list.open()
    expect(names()).toEqual(['Abc'])
    customer = '2'
    list.open()
    expect(names()).toEqual([])
  })

  test('the server is also asked when it has more rows than it sent', async () => {
    const { list, questions, settled, names } = openList()
    questions[0].answer(Array.from({ length: 300 }, (_, id) => ({ id, name: `Row ${id}` })))
    await settled()
    list.search('row 3')
    // Who presses Enter already waits for that, too.
    expect([names().length, list.state().loading]).toEqual([11, true])
    await settled()
    questions[1].answer(rowsOf('Row 3', 'Row 301'))
    await settled()
    expect(names()).toEqual(['Row 3', 'Row 301'])
  })

  test('only the last question is answered, and a text typed during the load is searched afterwards', async () => {
    const { list, questions, settled, names } = openList()
    list.search('x')
    questions[0].answer(rowsOf('Abc', 'Xyz'))
    await settled()
    expect(names()).toEqual(['Xyz'])
    list.search('first')
    await settled()
    list.search('second')
    await settled()
    questions[2].answer(rowsOf('Second'))
    questions[1].answer(rowsOf('First'))
    await settled()
    expect(names()).toEqual(['Second'])
  })

  test('a list that is opened again forgets what was being typed', async () => {
    const { list, questions, settled, names } = openList()
    questions[0].answer(rowsOf('Abc'))
    await settled()
    list.search('q')
    list.open()
    await settled()
    questions.at(-1)!.answer(rowsOf('Abc', 'Xyz'))
    await settled()
    expect([names(), questions.length]).toEqual([['Abc', 'Xyz'], 2])
  })

  test('a failure can be tried again', async () => {
    const { list, questions, settled, names } = openList()
    questions[0].fail()
    await settled()
    expect(list.state()).toMatchObject({ failure: 'down', loading: false })
    list.retry()
    questions[1].answer(rowsOf('Abc'))
    await settled()
    expect([names(), list.state().failure]).toEqual([['Abc'], undefined])
  })
})
