import { byDay, columnsOf, eventBlocks, eventsOf, eventText, timeRange } from './events'

const columns = columnsOf(
  ['name', '', '', 'begins', 'ends'].map((paramrealpath, place) => ({
    paramrealpath,
    themepositionno: `${place + 1}`,
  })),
)
const day = '2024-03-05'
const events = (...times: [begins: string, ends?: string][]) =>
  eventsOf(
    times.map(([begins, ends], id) => ({ id, name: `n${id}`, begins, ends })),
    columns,
  )
const drawn = (...times: [begins: string, ends?: string][]) =>
  eventBlocks(events(...times), day, 3).map(({ events, from, to, lane, lanes }) => [
    from / 60,
    to / 60,
    `${lane + 1}/${lanes}`,
    ...(events.length > 1 ? [events.map(({ title }) => title).join()] : []),
  ])

test.each<[string, [string, string?][], unknown[]]>([
  [
    'one after the other',
    [
      [`${day} 09:00`, `${day} 10:00`],
      [`${day} 10:00`, `${day} 12:00`],
    ],
    [
      [9, 10, '1/1'],
      [10, 12, '1/1'],
    ],
  ],
  [
    'side by side as long as they overlap',
    [
      [`${day} 09:00`, `${day} 12:00`],
      [`${day} 10:00`, `${day} 11:00`],
      [`${day} 11:00`, `${day} 13:00`],
      [`${day} 14:00`, `${day} 15:00`],
    ],
    [
      [9, 12, '1/2'],
      [10, 11, '2/2'],
      [11, 13, '2/2'],
      [14, 15, '1/1'],
    ],
  ],
  ['over midnight: the part of this day', [['2024-03-04 22:00', `${day} 02:00`]], [[0, 2, '1/1']]],
  ['without an end: room for a name, also at the end of the day', [[`${day} 23:50`]], [[23.5, 24, '1/1']]],
  ['with an end alone', [['', `${day} 10:00`]], [[10, 10.5, '1/1']]],
  [
    'in the last lane together when there is no room for each',
    [
      [`${day} 09:00`, `${day} 12:00`],
      [`${day} 09:00`, `${day} 10:00`],
      [`${day} 09:00`, `${day} 11:00`],
      [`${day} 09:30`, `${day} 13:00`],
      [`${day} 10:00`, `${day} 10:30`],
      [`${day} 15:00`, `${day} 16:00`],
    ],
    [
      [9, 12, '1/3'],
      [9, 10, '2/3'],
      [10, 10.5, '2/3'],
      [9, 13, '3/3', 'n2,n3'],
      [15, 16, '1/1'],
    ],
  ],
  ['up to midnight: not on the next day', [['2024-03-04 22:00', `${day} 00:00`]], []],
])('events stand %s', (_, times, blocks) => expect(drawn(...times)).toEqual(blocks))

test.each([
  ['a night', '2027-01-01 08:00', '20:00 - 08:00'],
  ['more than a day: with its days', '2027-01-03 18:00', '12-31 20:00 - 01-03 18:00'],
])('the times of an event that lasts %s', (_, ends, text) => {
  expect(events(['2026-12-31 20:00', ends]).map(timeRange)).toEqual([text])
})

test('light letters stand on a colour, also where the server names none', () => {
  const [event] = eventsOf([{ begins: day, wfmstatuscolor: 'null' }], columns)
  expect(event.color).toBe('#FF7E79')
})

test('a month counts the events of each day by their start; rows without a time are no events', () => {
  const days = byDay(events([`${day} 09:00`], [`${day} 10:00`], ['2024-03-06 08:00'], ['']))
  expect(Object.entries(days).map(([date, all]) => [date, all.length])).toEqual([
    [day, 2],
    ['2024-03-06', 1],
  ])
})

test('the rows of a form have their times, too; without a place for it, their first text is what they are called', () => {
  const column = (paramrealpath: string, themepositionno?: string) => ({
    paramrealpath,
    themepositionno,
    isshow: '1' as const,
  })
  const own = columnsOf([column('dtl.begins', '4'), column('dtl.who', '6'), column('dtl.name')])
  expect(eventsOf([{ begins: `${day} 09:00`, who: 'Bat', name: 'Lesson' }], own)).toMatchObject([{ title: 'Lesson' }])
  const teacher = { ...column('dtl.who'), lookuptype: 'combo', displayfield: 'NAME', datatype: 'long' }
  expect(eventText({ who: '5', whocombo: { id: '5', name: 'Bat' } }, teacher)).toBe('Bat')
})
