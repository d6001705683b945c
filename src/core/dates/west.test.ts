/** @time-zone America/New_York */
import { dateDiff, formatDate, getDateValue, getFormatDateAndTime, readDate, strtotime } from '.'

test('west of Greenwich a day is no day earlier', () => {
  expect(new Date(2024, 0, 1).getTimezoneOffset()).toBe(300)
  for (let year = 1990; year < 2030; year++) {
    const day = `${year}-05-01`
    const written = [day, `${day} 00:00:00`, `${year}/5/1`, new Date(year, 4, 1)]
    expect(written.map(formatDate)).toEqual(written.map(() => day))
    expect(formatDate(getDateValue({ paramrealpath: 'born', datatype: 'date' }, { born: day }))).toBe(day)
    expect(formatDate(strtotime('+1 day', day) as Date)).toBe(`${year}-05-02`)
  }
  expect(getFormatDateAndTime(readDate('2024-03-01')!)).toBe('2024-03-01 00:00:00')
})

test('a month in which summer time begins has all its days', () => {
  expect(dateDiff('day', '2024-04-01', '2024-03-01')).toBe(31)
})
