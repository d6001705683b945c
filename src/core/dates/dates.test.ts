import {
  DateFormat,
  dateDiff,
  datephp,
  dateRange,
  formatDate,
  getDateMonth,
  getDateToday,
  getDateValue,
  getDateWeek,
  getDaysInMonth,
  getDayValueMn,
  getFormatDateAndTime,
  getStartAndEndOfWeek,
  getThisYear,
  readDate,
  strtotime,
  strtotimephp,
} from '.'

// A Thursday, in a time zone eight hours ahead of UTC.
beforeAll(() => void jest.useFakeTimers({ now: new Date(2024, 1, 29, 10, 20, 30) }))
afterAll(() => void jest.useRealTimers())

const shown = (value: unknown) => (value === false ? false : getFormatDateAndTime(value as Date))
const shownSeconds = (value: unknown) => (typeof value === 'number' ? getFormatDateAndTime(value * 1000) : value)

test.each<[unknown, string]>([
  ['2024-03-01', '2024-03-01 08:00:00'],
  ['2024/03/01', '2024-03-01 00:00:00'],
  ['2024.03.01', '2024-03-01 00:00:00'],
  ['2024-3-1 9:05', '2024-03-01 09:05:00'],
  ['2024-03-01T09:05:07.5', '2024-03-01 09:05:07'],
  ['2024-03-01T00:00:00Z', '2024-03-01 08:00:00'],
  ['2024-03-01 10:00:00 +0900', '2024-03-01 09:00:00'],
  [1709190030000, '2024-02-29 15:00:30'],
  ...['2024-02-30', '2024-13-01', '2024-01-01 25:00', '1 mar', 'abc', '2024-01/01'].map((text): [string, string] => [
    text,
    '',
  ]),
])('the date %p is read as %p', (value, expected) => {
  const date = readDate(value)
  expect(date ? getFormatDateAndTime(date) : '').toBe(expected)
})

// Ulaanbaatar was an hour closer to UTC before 1978, which phones do not know.
test('a birthday is the same day wherever it was written and is read', () => {
  for (let year = 1920; year < 2030; year++) {
    const day = `${year}-05-01`
    const midnight = new Date(Date.UTC(year, 3, 30, year < 1978 ? 17 : 16))
    const written = [day, `${day} 00:00:00`, `${year}/5/1`, new Date(year, 4, 1), midnight, midnight.toISOString()]
    expect(written.map(formatDate)).toEqual(written.map(() => day))
    expect(formatDate(getDateValue({ paramrealpath: 'born', datatype: 'date' }, { born: `${day} 00:00:00` }))).toBe(day)
    expect(formatDate(strtotime('+1 day', day) as Date)).toBe(`${year}-05-02`)
    expect(formatDate((strtotimephp(`${day} 00:00:00`) as number) * 1000)).toBe(day)
  }
})

test('nothing is no date for a day and now for a time', () => {
  expect([formatDate(null), formatDate(''), getFormatDateAndTime('')]).toEqual(['', '', '2024-02-29 10:20:30'])
})

test.each<[string, string | false]>([
  ['+1 day', '2024-03-01 10:20:30'],
  ['day+1', '2024-03-01 10:20:30'],
  ['2 weeks ago', '2024-02-15 10:20:30'],
  ['-1year', '2023-03-01 10:20:30'],
  ['+1 month -1 day', '2024-03-28 10:20:30'],
  ['next month', '2024-03-29 10:20:30'],
  ['last thursday', '2024-02-22 10:20:30'],
  ['next thursday', '2024-03-07 10:20:30'],
  ['last friday', '2024-02-23 10:20:30'],
  ['next wed', '2024-03-06 10:20:30'],
  ['last monday ago', '2024-03-04 10:20:30'],
  ['+1 monday', '2024-03-29 10:20:30'],
  ['+1 friday', '2024-02-29 10:20:30'],
  ['next', false],
  ['yesterday', false],
])('strtotime moves by %p', (text, expected) => {
  expect(shown(strtotime(text))).toBe(expected)
})

test('strtotime starts from its base, and gives seconds for a date', () => {
  expect(shown(strtotime('next month', new Date(2023, 0, 31)))).toBe('2023-03-03 00:00:00')
  expect(shownSeconds(strtotime('2024-03-01 09:00:00'))).toBe('2024-03-01 09:00:00')
  expect(strtotime('+1 day', 'soon')).toBe(false)
  expect(strtotime('now')).toBe(Date.now())
})

test.each<[string, string | false]>([
  ['2024-3-5 9:05', '2024-03-05 09:05:00'],
  ['31.12.99', '1999-12-31 00:00:00'],
  ['31-12-2024', '2024-12-31 00:00:00'],
  ['12/31/24', '2024-12-31 00:00:00'],
  ['10:30:00', '2024-02-29 10:30:00'],
  ['10.30.15', '2024-02-29 10:30:15'],
  ['13/01/2024', false],
  ['2024.01.01', false],
  ['50-01-01', false],
  ['25:00:00', false],
  ['now', '2024-02-29 10:20:30'],
  ['Next  Month', '2024-03-29 10:20:30'],
  ['+1 monday', '2024-02-29 10:20:30'],
  ['', false],
  ['soon', false],
])('strtotimephp reads %p', (text, expected) => {
  expect(shownSeconds(strtotimephp(text))).toBe(expected)
})

test('datephp writes the letters', () => {
  const date = new Date(2024, 11, 30, 15, 4, 5)
  expect(datephp('D l N w jS z W o F M n t L y a A g G h H:i:s', date)).toBe(
    'Mon Monday 1 1 30th 364 01 2025 December Dec 12 31 true 24 pm PM 3 15 03 15:04:05',
  )
  expect(datephp('c | r | \\Y \\m | B O P T Z', date)).toBe(
    '2024-12-30T15:04:05+08:00 | Mon, 30 Dec 2024 15:04:05 +0800 | Y m | 336 +0800 +08:00 UTC 28800',
  )
  expect([1, 2, 3, 4, 11, 12, 13, 21, 22, 23].map((day) => datephp('S', new Date(2024, 0, day))).join()).toBe(
    'st,nd,rd,th,th,th,th,st,nd,rd',
  )
  expect(datephp('Y-m-d', 0)).toBe('1970-01-01')
  expect(() => datephp('e')).toThrow('Not supported')
})

test('ranges of days', () => {
  const sunday = new Date(2024, 2, 3)
  expect(getDateToday()).toEqual({ start: '2024-02-29', end: '2024-02-29' })
  expect(getDateWeek(sunday)).toEqual({ start: '2024-02-26', end: '2024-03-03' })
  expect(getDateMonth()).toEqual({ start: '2024-02-01', end: '2024-02-29' })
  expect(getThisYear('2023-05-06')).toEqual({ start: '2023-01-01', end: '2023-05-06' })
  expect(getStartAndEndOfWeek(sunday)).toEqual({
    startOfWeek: sunday,
    endOfWeek: new Date(2024, 2, 9, 23, 59, 59, 999),
  })
  expect([2000, 2024, 1900, 2023].map((year) => getDaysInMonth(2, year))).toEqual([29, 29, 28, 28])
  expect([getDayValueMn(sunday), getDayValueMn(new Date(2024, 2, 4))]).toEqual(['Ням', 'Даваа'])
})

test.each<[string, string, string, unknown]>([
  ['day', '2024-03-02', '2024-03-01', 1],
  ['day', '2024-03-01', '2024-03-02', -1],
  ['day', 'sysdate', '2024-02-27 10:20:30', 2],
  ['year', '2024-03-01', '2022-03-01', 2],
  ['month', '2024-03-02', '2024-03-30', 0],
  ['month', '2024-03-02', '2024-01-30', 3],
  ['month', '2024-02-02', '2023-12-30', 3],
  ['hourminute', '10:30', '09:15', { hours: -2, minutes: 45 }],
  ['hourminute', '09:20', 'sysdate', { hours: 1, minutes: 0 }],
  ['day', '', '2024-03-01', undefined],
  ['week', '2024-03-01', '2024-03-01', undefined],
  // A script could change how days are counted for everybody.
  ['valueOf', '2024-03-01', '2024-03-01', undefined],
])('dateDiff of %s: %s, %s', (unit, a, b, expected) => {
  expect(dateDiff(unit, a, b)).toEqual(expected)
})

test('rows are chosen by the day they hold', () => {
  const rows = [
    { id: 1, from: '2024-02-28 09:00:00', to: '2024-03-01' },
    { id: 2, from: '2024-03-01', to: '2024-03-02' },
    { id: 3, to: '2024-02-29' },
    { id: 4, from: '2024-02-01' },
  ]
  const ids = (found: { id: number }[]) => found.map(({ id }) => id)
  expect(ids(dateRange(rows, '2024-02-29', 'from', 'to'))).toEqual([1, 3])
  expect(ids(dateRange(rows, '2024-02-29', 'from'))).toEqual([1, 3, 4])
  expect(dateRange(null as never, '2024-02-29')).toEqual([])
})

test('a picker opens at the value of its field, else now', () => {
  const record = { start: { at: '09:05' }, early: '9:05', day: '2024/01/02', bad: 'tomorrow' }
  const opened = (paramrealpath: string, datatype: string) => shown(getDateValue({ paramrealpath, datatype }, record))
  expect(['start.at', 'early'].map((path) => opened(path, 'time'))).toEqual(Array(2).fill('2024-02-29 09:05:00'))
  expect(opened('day', 'date')).toBe('2024-01-02 00:00:00')
  expect([opened('bad', 'date'), opened('none', 'time')]).toEqual(Array(2).fill('2024-02-29 10:20:30'))
  expect(DateFormat({ day: '2024-05-01 10:00:00' }, { paramrealpath: 'Day', datatype: 'date' })).toBe(
    'WED MAY 01 2024 10:00:00 GMT+0800',
  )
})
