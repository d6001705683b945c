import { attendanceRecord, markedRecords, zonesOf } from './markers'

test('records stand where their coordinate says, and only those that have one', () => {
  const records = [
    { id: 1, coordinate: '47.91,106.92' },
    { id: 2, coordinate: '47.92|106.93', coordinatename: 'Хөх Тэнгэр', icon: 'pictures/shop.png', icontext: '7' },
    { id: 3, coordinate: ['47.93, 106.94', '1,1'] },
    { id: 4, coordinate: '0|106.9' },
    { id: 5, coordinate: 'нэг, хоёр' },
    { id: 6 },
    // Each of them made a map stand still for everybody.
    ...['47.9,1e300', '47.9,Infinity', '-1e300,106.9', '90.1,106.9', '47.9,-180.1'].map((coordinate) => ({
      coordinate,
    })),
    null,
    'текст',
  ]
  const marked = markedRecords(records, ({ id }) => `Бичлэг ${id}`)
  expect(marked.map(({ record, marker }) => [record.id, marker.latitude, marker.longitude, marker.name])).toEqual([
    [1, 47.91, 106.92, 'Бичлэг 1'],
    [2, 47.92, 106.93, 'Хөх Тэнгэр'],
    [3, 47.93, 106.94, 'Бичлэг 3'],
  ])
  expect(marked[1].marker).toMatchObject({ icon: expect.stringMatching(/^http.*pictures\/shop\.png$/), text: '7' })
})

test('attendance areas are drawn where they can be read', () => {
  expect(zonesOf({ latlong: ['47.9, 106.9', '', 'x,y', '47.9,1e300'], radius: '100' })).toEqual([
    { latitude: 47.9, longitude: 106.9, radius: 100 },
  ])
  expect(zonesOf(undefined)).toEqual([])
  const stored = { latlong: ['47.9,106.9', '47.5,106.5'], title: 'Ирц' }
  const [{ marker }, ...more] = markedRecords(attendanceRecord(stored), ({ title }) => title)
  expect([marker, more]).toEqual([{ latitude: 47.9, longitude: 106.9, name: 'Ирц', kind: 'attendance' }, []])
})
