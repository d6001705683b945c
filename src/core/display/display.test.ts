import { noteStoredAs } from '../files/names'
import { sessionWord } from '../sessionWord'
import { formatField, formatMoney, getDefaultValue, setFieldValue, setRowsDefualtValue } from '.'

beforeAll(() => void jest.useFakeTimers({ now: new Date(2024, 1, 29, 10, 20, 30) }))
afterAll(() => void jest.useRealTimers())

const user = {
  sessionid: 's',
  id: 'u1',
  departmentid: 'd1',
  userkeys: [{ id: 'k1', departmentid: 'kd1' }, { id: 'k2' }],
}

test.each<[unknown, unknown]>([
  ['sysdate', '2024-02-29'],
  [' SysDate[+1 day]', '2024-03-01'],
  ['sysdate[2023-05-06]', '2023-05-06'],
  ['sysdate[soon]', '2024-02-29'],
  ['systime', '10:20'],
  ['sysdatetime', '2024-02-29 10:20:30'],
  ['sysmonth', 2],
  ['sysday', 4],
  ['sysyearend', '2024-12-31'],
  ['sysmonthstart[-1 month]', '2024-01-01'],
  ['sysmonthend[+1 month]', '2024-02-29'],
  ['sessionuserkeyid', 'k1'],
  ['sessionuserkeydepartmentid', 'kd1'],
  ['sessionpositionkeyid', 1],
  ['Plain Text', 'Plain Text'],
  ['Annulled', 'Annulled'],
  ['constructor', 'constructor'],
  ['price [MNT]', 'price '],
  ['[a] or [b]', '[a] or [b]'],
  ['null', undefined],
  ['[+1 day]', undefined],
  ['', undefined],
  [5, 5],
])('the default %p stands for %p', (text, expected) => {
  expect(getDefaultValue(text, user)).toBe(expected)
})

test('without a user nothing of one is known, without a key the session stands for it', () => {
  expect(getDefaultValue('sessionuserid', null)).toBeUndefined()
  // Not its id, which scripts could send away: the request layer knows the word.
  expect(getDefaultValue('sessionuserkeyid', { sessionid: 's' })).toBe(sessionWord())
})

test.each<[string, string, string]>([
  ['number', '-123456', '-123,456'],
  ['number', '12345678901234567890', '12,345,678,901,234,567,890'],
  ['number', '1,234.9', '1,234'],
  ['number', '-0.5', '0'],
  ['number', '-7.105427357601002e-15', '0'],
  ['number', '-1.2345678E7', '-12,345,678'],
  ['number', '1.0E-4', '0'],
  ['number', 'abc', 'abc'],
  ['long', '5.0E8', '500000000'],
  ['long', '24.000000', '24'],
  ['integer', '-0.500', '-0.5'],
  ['long', '1200', '1200'],
  ['Decimal', '1234.5', '1,234.50'],
  ['bigdecimal', '-1,234.005', '-1,234.01'],
  ['decimal', 'n/a', 'n/a'],
  ['decimal_to_time', '1505', '25:05'],
  ['datetime', '2024-03-01', '2024-03-01 00:00:00'],
  ['date', '2024-03-01 23:30:00', '2024-03-01'],
  ['date', 'soon', 'soon'],
  ['time', '9:05', '09:05:00'],
  ['time', '9:5', ''],
  ['text', 'a', 'a'],
  // Metadata can be wrong, too.
  [5 as never, 'a', 'a'],
])('a %s is written: %p as %p', (datatype, text, expected) => {
  expect(formatField(text, datatype)).toBe(expected)
})

// One such value froze every list that showed it. Work that grows faster than the text would take an hour here.
test('a value of a million signs is written at once', () => {
  const digits = '1'.repeat(1_000_000)
  expect(formatField(digits, 'number')).toHaveLength(1_333_333)
  expect(getDefaultValue('['.repeat(1_000_000), user)).toHaveLength(1_000_000)
  expect(formatField(`${digits} day`, 'datetime')).toBe(`${digits} day`)
})

test('whoever has sent a file sees the name that he knows, wherever a text shows it', () => {
  noteStoredAs('mobile17.pdf', 'contract.pdf')
  expect(setFieldValue('mobile17.pdf', { fieldpath: 'filename', datatype: 'text' })).toBe('contract.pdf')
})

test.each<[string, unknown, object, object, unknown]>([
  ['no value', 0, { fieldpath: 'a', datatype: 'number' }, {}, ''],
  ['no value of a field that has no path', 0, {}, {}, 0],
  ['the saved form of a time', '1999-01-01 08:05:00', { fieldpath: 'a', datatype: 'time' }, {}, '08:05:00'],
  ['a time that a script has written', new Date(2026, 11, 24, 5, 30), { datatype: 'time' }, {}, '05:30:00'],
  ['what a script has added up', 0.1 + 0.2, { fieldpath: 'a', datatype: 'long' }, {}, '0.3'],
  ['an amount', 1500, { fieldpath: 'a', datatype: 'decimal', texttype: 'currency' }, {}, '1,500₮'],
  ['an amount in words', 'free', { fieldpath: 'a', datatype: 'decimal', texttype: 'currency' }, {}, 'free'],
  ['a file', { filename: 'a.pdf' }, { fieldpath: 'a', datatype: 'file' }, {}, 'a.pdf'],
  ['a chosen row', '5', { paramrealpath: 'c', fieldpath: 'c', datatype: 'combo' }, { ccombo: { name: 'Bat' } }, 'Bat'],
  [
    'a description',
    '5',
    { paramrealpath: 'c', fieldpath: 'c', datatype: 'combo' },
    { c_desc: 'B', ccombo: { name: 'Bat' } },
    'B',
  ],
  [
    'a member of the chosen row',
    '5',
    { paramrealpath: 'h.C', fieldpath: 'c', datatype: 'long', lookuptype: 'popup', displayfield: 'Code' },
    { h: { ccombo: { rowdata: '{"code":"X1"}' } } },
    'X1',
  ],
  [
    'a lookup without its row',
    '5',
    { paramrealpath: 'c', fieldpath: 'c', datatype: 'long', lookuptype: 'combo' },
    {},
    '5',
  ],
  [
    'a masked number',
    1200,
    { fieldpath: 'a', datatype: 'number', jsonConfig: { 'aggregate-mask': { mask: 'Σ [sum] $&' } } },
    {},
    'Σ 1,200 $&',
  ],
])('a field shows %s', (_, value, field, record, expected) => {
  expect(setFieldValue(value, field, record)).toBe(expected)
})

test('a template place limits the length of a text', () => {
  expect(setFieldValue('abcdef', { fieldpath: 'a', datatype: 'text' }, {}, false, { valueLength: '3' })).toBe('abc')
})

test('amounts of money', () => {
  expect([
    formatMoney(1234567.891),
    formatMoney(-5, 0),
    formatMoney(999.999),
    formatMoney('x'),
    formatMoney(1.005),
    formatMoney(-0.001),
  ]).toEqual(['1,234,567.89', '-5', '1,000.00', '0.00', '1.01', '0.00'])
  expect(formatMoney(1234.5, 1, ',', ' ')).toBe('1 234,5')
})

test('loaded rows are marked and get what belongs to their group, each for itself', () => {
  const data: any = {
    name: 'order',
    dtl: { 0: { qty: 1, unit: { code: 'kg' } }, 1: { qty: 2, unit: 'x' }, currency: 'MNT', unit: { code: 'g', id: 7 } },
    hdr: { inner: [{ id: 1 }] },
  }
  expect(setRowsDefualtValue(data)).toBe(data)
  expect(data.dtl[0]).toEqual({ qty: 1, rowstatemobile: 'true', currency: 'MNT', unit: { code: 'g', id: 7 } })
  expect(data.hdr.inner[0].rowstatemobile).toBe('true')
  data.dtl[1].unit.id = 8
  expect([data.dtl[0].unit.id, data.dtl.unit.id]).toEqual([7, 7])
})
