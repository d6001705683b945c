import { Platform } from 'react-native'
import { url } from '@/core/config'
import { globValue } from '@/core/globValue'
import { installHosts } from '@/core/hosts'
import { clearCache, getDeviceItem, removeDeviceItem, setDeviceItem } from '@/core/storage'
import { type AreaEvent, canWatch, watchAreas } from '@/platform/geofence'
import { showNotice } from '@/platform/localNotices'
import { areasOf } from './areas'
import {
  addBoundary,
  areasForgotten,
  handleAreaEvent,
  isAtWork,
  sendAttendance,
  setAttendance,
  watchWhenAllowed,
} from './attendance'
import { commandServer, success } from './testServer'

jest.mock('@/platform/geofence', () => ({
  mostAreas: 20,
  watchAreas: jest.fn(async () => true),
  forgetAreas: async () => {},
  canWatch: jest.fn(async () => true),
}))
jest.mock('@/platform/localNotices', () => ({ showNotice: jest.fn(async () => {}) }))
const mockHere = { latitude: 47.9201, longitude: 106.9201, accuracy: 20 }
jest.mock('@/platform/position', () => ({ currentPosition: async () => mockHere }))

const attendance = {
  latlong: ['47.92,106.92', '47.5,106.5'],
  radius: '200',
  title: 'Ирц',
  inMessage: 'Ирлээ sysDateTime, sysDateTime',
  outMessage: 'Явлаа',
  command: 'ATTENDANCE_001',
  param: { employeeid: '4' },
}
const store = (record: object) => setDeviceItem('notificationConfig', JSON.stringify(record))

let server: Awaited<ReturnType<typeof commandServer>>
beforeAll(async () => {
  server = await commandServer()
  url.serverUrl = `${server.origin}/runJsonz`
  server.answers.ATTENDANCE_001 = success({})
})
afterAll(() => server.close())

test('coming to a work area tells the user and the server, and leaving it too', async () => {
  await store(attendance)
  await handleAreaEvent('enter', '92')
  await handleAreaEvent('exit', '92')
  const [[, came], [, left]] = (showNotice as jest.Mock).mock.calls
  expect(came).toMatch(/^Ирлээ (\d{4}-\d\d-\d\d \d\d:\d\d:\d\d), \1$/)
  expect(left).toBe('Явлаа')
  const time = expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
  const sent = { employeeid: '4', attendancedatetime: time }
  expect(server.sent.map(({ parameters }) => parameters)).toEqual([sent, sent])
  expect(globValue.userLocationType).toEqual({ 92: 'exit' })
})

test('with a path the open form takes the event, and nothing is sent', async () => {
  await store({ ...attendance, eventPath: 'Place' })
  const changeField = jest.fn()
  installHosts({ formHost: { changeField } as never })
  server.sent.length = 0
  await handleAreaEvent('enter', '92')
  globValue.mainConfig = { attrLink: [{ parampath: 'place', id: 1 }] }
  // Neither watching the areas nor being far from one is an event.
  await addBoundary()
  await handleAreaEvent('exit', '5')
  expect(changeField).not.toHaveBeenCalled()
  await handleAreaEvent('enter', '92')
  await handleAreaEvent('enter', '92')
  expect(changeField.mock.calls).toEqual([[{ parampath: 'place', id: 1 }]])
  expect(server.sent).toEqual([])
  // A form that is opened at work can still be open when its user leaves.
  const form = globValue.mainConfig
  await handleAreaEvent('exit', '92')
  globValue.mainConfig = undefined
  await handleAreaEvent('enter', '92')
  globValue.mainConfig = form
  await handleAreaEvent('exit', '92')
  await handleAreaEvent('exit', '92')
  expect(changeField).toHaveBeenCalledTimes(3)
})

test('a departure without a connection is told when there is one again, once and with its own time', async () => {
  await store(attendance)
  await handleAreaEvent('enter', '92')
  server.sent.length = 0
  server.answers.ATTENDANCE_001 = () => undefined
  await handleAreaEvent('exit', '92')
  await handleAreaEvent('exit', '92')
  // Only its answer may have been lost: nobody sends it again at once.
  expect(server.sent).toHaveLength(1)
  const [{ parameters }] = server.sent
  server.sent.length = 0
  server.answers.ATTENDANCE_001 = success({})
  await sendAttendance()
  await sendAttendance()
  expect(server.sent.map((sent) => sent.parameters)).toEqual([parameters])
})

test('who leaves while the mark of coming is still on its way is registered with the time of leaving', async () => {
  await store({ ...attendance, outMessage: 'Явлаа sysDateTime' })
  await handleAreaEvent('exit', '92')
  let arrive = () => {}
  const at = (hour: number, minute: number) => new Date(2026, 4, 4, hour, minute)
  jest.useFakeTimers({ now: at(17, 0), doNotFake: ['setTimeout', 'setImmediate', 'nextTick', 'queueMicrotask'] })
  await new Promise<void>((asked) => {
    server.answers.ATTENDANCE_001 = () => {
      server.answers.ATTENDANCE_001 = success({})
      asked()
      return late
    }
    const late = new Promise<object>((answer) => (arrive = () => answer(success({}))))
    void handleAreaEvent('enter', '92')
  })
  const left = handleAreaEvent('exit', '92')
  jest.setSystemTime(at(17, 10))
  arrive()
  await left
  jest.useRealTimers()
  expect(server.sent.at(-1)!.parameters.attendancedatetime).toBe('2026-05-04 17:00:00')
  expect(showNotice).toHaveBeenLastCalledWith('Ирц', 'Явлаа 2026-05-04 17:00:00')
})

test('at each start the areas are watched, and what was missed meanwhile is made up for', async () => {
  await store(attendance)
  server.sent.length = 0
  ;(watchAreas as jest.Mock).mockClear()
  await addBoundary()
  await addBoundary()
  expect(watchAreas).toHaveBeenCalledTimes(2)
  expect(server.sent).toHaveLength(1)
  expect(globValue.userLocationType).toMatchObject({ 92: 'enter', 5: 'exit' })
  expect(globValue.userLocationTypeId).toEqual(['92', '5'])
})

test('who has left unnoticed is registered the next morning, and not as somebody who leaves', async () => {
  await store(attendance)
  const marks = async (event: AreaEvent, hoursLater: number, source?: 'before' | 'looked') => {
    server.sent.length = 0
    const now = jest.spyOn(Date, 'now').mockReturnValue(start + hoursLater * 3_600_000)
    jest.useFakeTimers({ now: start + hoursLater * 3_600_000, doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] })
    await handleAreaEvent(event, '92', source)
    now.mockRestore()
    jest.useRealTimers()
    return server.sent.length
  }
  const start = new Date(2026, 4, 4, 8).getTime()
  await marks('exit', -20)
  expect(await marks('enter', 0)).toBe(1)
  expect(await marks('enter', 9)).toBe(0)
  expect(await marks('enter', 24)).toBe(1)
  // At home the app finds out that the user is not at work: since when, nobody has measured.
  expect(await marks('exit', 34, 'looked')).toBe(0)
  // The app is opened in the evening, and the phone tells what it could not tell before.
  expect(await marks('enter', 59, 'before')).toBe(0)
  expect(await marks('exit', 59, 'before')).toBe(0)
  // A night's work ends on another day.
  expect(await marks('enter', 62)).toBe(1)
  expect(await marks('enter', 73)).toBe(0)
  expect(await marks('exit', 75)).toBe(1)
})

test('of more areas than a phone can watch it is those where the user works, then the nearest ones', async () => {
  const latlong = Array.from({ length: 30 }, (_, index) => `${48 + index / 100 + 0.001},106.92`)
  await store({ ...attendance, latlong })
  const watched = async () => {
    await addBoundary()
    return jest.mocked(watchAreas).mock.lastCall![0].map(({ latitude }) => Math.round(latitude * 100 - 4800))
  }
  const nearest = Array.from({ length: 20 }, (_, index) => index)
  expect(await watched()).toEqual(nearest)
  const [, , far] = areasOf({ latlong, radius: 1 }).reverse()
  await handleAreaEvent('enter', far.identifier)
  await handleAreaEvent('exit', far.identifier)
  expect(await watched()).toEqual([27, ...nearest.slice(0, 19)])
})

test('a position that may be wrong by more than the way to the edge tells nothing', async () => {
  await store(attendance)
  await handleAreaEvent('exit', '92')
  server.sent.length = 0
  mockHere.accuracy = 1000
  await addBoundary()
  expect(server.sent).toEqual([])
  mockHere.accuracy = 20
  await addBoundary()
  expect(server.sent).toHaveLength(1)
})

test('a mark that waits goes to the company that it was made for, and keeps no other waiting', async () => {
  await store(attendance)
  const other = await commandServer()
  const own = url.serverUrl
  server.answers.ATTENDANCE_001 = () => undefined
  await handleAreaEvent('exit', '92')
  url.serverUrl = `${other.origin}/runJsonz`
  other.answers.ATTENDANCE_001 = 'no record' as never
  await handleAreaEvent('enter', '92')
  expect(other.sent).toHaveLength(1)
  server.sent.length = 0
  server.answers.ATTENDANCE_001 = success({})
  await sendAttendance()
  await sendAttendance()
  expect([server.sent.length, other.sent.length]).toEqual([1, 1])
  url.serverUrl = own
  await other.close()
})

test('a mark that an older version has kept goes to the company of now, with its unit', async () => {
  const parameters = { employeeid: '4', attendancedatetime: '2026-01-05 09:00:00' }
  await setDeviceItem('unsentAttendance', JSON.stringify([{ command: 'ATTENDANCE_001', parameters }]))
  server.sent.length = 0
  globValue.unitName = 'mining'
  await sendAttendance()
  globValue.unitName = undefined
  expect(server.sent).toEqual([expect.objectContaining({ parameters, unitName: 'mining' })])
  expect(JSON.parse((await getDeviceItem('unsentAttendance'))!)).toEqual([])
})

test('areas that share their decimals, or have none, are told apart', async () => {
  const latlong = ['47.92,106.92', '47.9,1e300', '48.92,106.1', '47,107']
  expect(areasOf({ latlong, radius: 5 }).map(({ identifier }) => identifier)).toEqual(['92', '921', '0'])
})

test('who does not want to be watched keeps the areas that he had; an iPhone waits until he allows it', async () => {
  await store(attendance)
  ;(watchAreas as jest.Mock).mockRejectedValueOnce(new Error('refused'))
  expect(await setAttendance({ latlong: ['1.5,2.5'], radius: 1 })).toBe(false)
  const isPhone = Platform.OS === 'ios'
  const kept = JSON.parse((await getDeviceItem('notificationConfig'))!)
  expect(kept.latlong).toEqual(isPhone ? ['1.5,2.5'] : attendance.latlong)
})

test('who does not want to be watched is at work all the same when he stands there', async () => {
  await removeDeviceItem('notificationConfig')
  ;(watchAreas as jest.Mock).mockRejectedValueOnce(new Error('refused'))
  await setAttendance({ latlong: ['47.92,106.92'], radius: 200 })
  expect(await isAtWork()).toBe(true)
  // The next user may work elsewhere.
  await clearCache(true)
  expect(await isAtWork()).toBe(false)
})

test('who comes back to the app is not asked again whether he may be watched', async () => {
  await store(attendance)
  await removeDeviceItem('boundaryAdded')
  ;(watchAreas as jest.Mock).mockClear()
  jest.mocked(canWatch).mockResolvedValueOnce(false)
  await watchWhenAllowed()
  expect(watchAreas).not.toHaveBeenCalled()
  await watchWhenAllowed()
  expect(watchAreas).toHaveBeenCalledTimes(1)
})

test('areas that the system cannot watch yet, or has forgotten, are added when the user comes back to the app', async () => {
  await store(attendance)
  const added = async () => {
    ;(watchAreas as jest.Mock).mockClear()
    await watchWhenAllowed()
    return (watchAreas as jest.Mock).mock.calls.length
  }
  ;(watchAreas as jest.Mock).mockResolvedValueOnce(false)
  await addBoundary()
  expect([await added(), await added()]).toEqual([1, 0])
  await areasForgotten()
  expect([await added(), await added()]).toEqual([1, 0])
})
