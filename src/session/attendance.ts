import { Platform } from 'react-native'
import { url } from '@/core/config'
import { getFormatDateAndTime } from '@/core/dates'
import { globValue } from '@/core/globValue'
import { formHost } from '@/core/hosts'
import { queue, sameWork } from '@/core/order'
import { failureKind, getJsonBody, request, unitNameMember } from '@/core/request'
import { getDeviceItem, onClearCache, removeDeviceItem, setDeviceItem } from '@/core/storage'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isBlank, lower, replaceAll } from '@/core/values'
import { eventsAt } from '@/platform/areas'
import { device } from '@/platform/device'
import { calcDistance } from '@/platform/distance'
import { type Area, type AreaEvent, canWatch, forgetAreas, mostAreas, watchAreas } from '@/platform/geofence'
import { showNotice } from '@/platform/localNotices'
import { currentPosition } from '@/platform/position'
import { type Attendance, areasOf } from './areas'

const stored = async <Value>(key: string): Promise<Value | undefined> => {
  try {
    return JSON.parse((await getDeviceItem(key)) ?? '') || undefined
  } catch {
    return undefined
  }
}
const store = (key: string, value: unknown) => setDeviceItem(key, JSON.stringify(value))

const storedAttendance = () => stored<Attendance>('notificationConfig')
/** What a form has named last. Whoever does not want to be watched can come to work all the same. */
let named: Attendance | undefined
export const attendanceNow = async () => named ?? (await storedAttendance())

export const sendLocalNotification = (title?: string, message?: string, at = new Date()): Promise<void> => {
  const text = replaceAll(message || 'мэдэгдэл', 'sysDateTime', getFormatDateAndTime(at))
  return showNotice(title || 'Tolvarin ERP', text)
}

const noteEvents = (events: Dict<AreaEvent>) => {
  globValue.userLocationType = { ...globValue.userLocationType, ...events }
}

// Events come while no screen runs, one after the other and at the same time: each waits for those before it.
const inTurn = queue()

interface Visit {
  event: AreaEvent
  at: number
  /** The user has been there at some time. */
  isOwn?: boolean
  /** No form was open that could take it. */
  isUntold?: boolean
}
/** Where the user was last, by area: the system tells the same again after a restart, and when it is asked to watch. */
const lastVisits = () => stored<Dict<Visit>>('areaVisits').then((visits) => visits ?? {})

/** A night's work of twelve hours, and some time for the one who takes over. */
const longest = 14 * 3_600_000
/** The user must have left since without anybody noticing: it was on another day, and no night's work lasts as long. */
const isOver = ({ at }: Visit) => Date.now() - at > longest && new Date(at).toDateString() !== new Date().toDateString()

/** The system tells what happens now, or what may have happened long before; or the app has looked where the user is. */
type Source = 'now' | 'before' | 'looked'

/**
 * Whether the user has really come or left. Somebody found at work is there now; since when somebody is away, nobody has
 * measured.
 */
const isNews = (event: AreaEvent, last: Visit | undefined, source: Source) =>
  event === 'enter' ? last?.event !== 'enter' || isOver(last) : last?.event === 'enter' && source !== 'looked'

/** It belongs to the company that it was made for. */
interface Mark {
  command: string
  parameters: Dict
  /** Older versions kept neither this nor the unit: they had but one company. */
  address?: string
  unitName?: string | number
}
const newMark = (command: string, parameters: Dict): Mark => ({
  command,
  parameters,
  address: url.serverUrl,
  ...unitNameMember(),
})

/** Whatever the server has answered is its own matter. */
const unreached = ['timeout', 'unreachable', 'cutOff', 'errorPage', 'canceled']

const pause = 60_000
let retry: ReturnType<typeof setTimeout> | undefined

const reaches = async ({ command, parameters, address, unitName }: Mark): Promise<boolean> => {
  const envelope = getJsonBody(command, parameters, 'dev')
  if (address) Object.assign(envelope.request, { unitName })
  try {
    await request(envelope, 'dev', { address, quiet: true, once: true })
    return true
  } catch (error) {
    return !unreached.includes(failureKind(error) ?? '')
  }
}

const send = async (marks: Mark[]) => {
  clearTimeout(retry)
  const left = [...marks]
  // One that does not get through keeps no other waiting.
  for (const mark of marks) {
    if (!(await reaches(mark))) continue
    left.splice(left.indexOf(mark), 1)
    await store('unsentAttendance', left)
  }
  if (left.length) retry = setTimeout(sendAttendance, pause)
}

/** Sends what could not be sent when it happened, in its order. */
export const sendAttendance = () =>
  inTurn(async () => {
    const waiting = await stored<Mark[]>('unsentAttendance')
    if (waiting?.length) await send(waiting)
  })

/** The field of the open form that takes the events. */
const eventField = ({ eventPath }: Attendance) =>
  asList<FieldMeta>(globValue.mainConfig?.attrLink).find(({ parampath }) => lower(parampath) === lower(eventPath))

/** The user has come to a work area or left it. */
export const handleAreaEvent = (event: AreaEvent, id: string, source: Source = 'now'): Promise<void> => {
  // The one before may still be on its way to the server.
  const at = new Date()
  return inTurn(async () => {
    noteEvents({ [id]: event })
    globValue.userLocationTypeId = id
    const attendance = await storedAttendance()
    if (!attendance) return
    const { title, inMessage, outMessage, command, param, eventPath } = attendance
    const field = eventPath ? eventField(attendance) : undefined
    // A mark of it would have a wrong time. At each start and whenever it begins to watch, the app looks for itself.
    if (!eventPath && source === 'before') return
    const isUntold = !!eventPath && (!field || source === 'looked')
    const visits = await lastVisits()
    const last = visits[id]
    // An arrival that no form has taken is news for the one that is open by now.
    const isLate = event === 'enter' && !isUntold && last?.isUntold
    const happened = isNews(event, isLate ? undefined : last, source)
    if (happened || last?.event !== event) {
      const visit: Visit = { event, at: at.getTime(), isOwn: event === 'enter' || last?.isOwn, isUntold }
      await store('areaVisits', { ...visits, [id]: visit })
    }
    if (!happened || isUntold) return
    if (field) {
      await formHost.changeField(field)
      return
    }
    await sendLocalNotification(title, event === 'enter' ? inMessage : outMessage, at).catch(() => {})
    if (!command) return
    const mark = newMark(command, { ...param, attendancedatetime: getFormatDateAndTime(at) })
    const marks = [...((await stored<Mark[]>('unsentAttendance')) ?? []), mark]
    await store('unsentAttendance', marks)
    await send(marks)
  })
}

/** Those that the system can watch: where the user works, then what is nearest. */
const areasToWatch = async (areas: Area[]): Promise<Area[]> => {
  if (areas.length <= mostAreas) return areas
  const here = await currentPosition().catch(() => null)
  const visits = await lastVisits()
  const away = ({ identifier, latitude, longitude }: Area) =>
    (visits[identifier]?.isOwn ? 0 : 1e9) +
    (here ? calcDistance(here.latitude, here.longitude, latitude, longitude) : 0)
  const distances = new Map(areas.map((area) => [area, away(area)]))
  return [...areas].sort((one, other) => distances.get(one)! - distances.get(other)!).slice(0, mostAreas)
}

/** The system does not watch the areas any more, or not yet: they are added again when the user comes back to the app. */
export const areasForgotten = () => removeDeviceItem('boundaryAdded')

/**
 * Has the system watch the work areas. It forgets them now and then, and misses events while the app is shut: at each
 * start they are watched anew, and what has changed meanwhile is made up for.
 */
export const addBoundary = async (given?: Attendance): Promise<void> => {
  const attendance = given ?? (await storedAttendance())
  if (isBlank(attendance?.latlong)) return
  const areas = areasOf(attendance!)
  const isWatching = await watchAreas(await areasToWatch(areas))
  await (isWatching ? setDeviceItem('boundaryAdded', '1') : areasForgotten())
  const here = await currentPosition().catch(() => null)
  if (!here) return
  noteEvents(eventsAt(areas, here))
  for (const [id, event] of Object.entries(eventsAt(areas, here, 'surely'))) await handleAreaEvent(event, id, 'looked')
  globValue.userLocationTypeId = areas.map(({ identifier }) => identifier)
}

const comingBack = sameWork<'watch', void>()
/**
 * The user may have come back from the settings, where they have allowed it or switched positions on. It never asks them: an
 * Android's own question leads away from the app and back, too, and would be asked for ever.
 */
export const watchWhenAllowed = () =>
  comingBack.run('watch', async () => {
    if (!(await getDeviceItem('boundaryAdded')) && (await canWatch())) await addBoundary()
  })

/**
 * Replaces the work areas and what happens there. When they cannot be watched, all stays as it was; but for iPhones, whose
 * user can allow it only later, in the settings.
 */
export const setAttendance = async (attendance: Attendance): Promise<boolean> => {
  named = attendance
  const before = await storedAttendance()
  await store('notificationConfig', attendance)
  const isSame = JSON.stringify(before?.latlong) === JSON.stringify(attendance.latlong)
  if (!isSame) await store('areaVisits', {})
  try {
    await addBoundary(attendance)
    return true
  } catch (error) {
    console.log('The work areas cannot be watched:', (error as Error).message)
    if (Platform.OS !== 'ios') await store('notificationConfig', before ?? null)
    return false
  }
}

/** Whether the user stands in one of the work areas now. */
export const isAtWork = async (): Promise<boolean> => {
  globValue.userLocationType ??= {}
  globValue.userLocationTypeId ??= []
  const attendance = await attendanceNow()
  if (!attendance) return false
  const areas = areasOf(attendance)
  const find = (exactly?: boolean) => currentPosition(exactly).catch(() => null)
  let here = await find()
  const isUnsure = here && Object.keys(eventsAt(areas, here, 'surely')).length < areas.length
  if (isUnsure) here = (await find(true)) ?? here
  return !!here && Object.values(eventsAt(areas, here)).includes('enter')
}

// On these devices the system keeps what it was told to watch.
onClearCache((keep) => {
  if (keep('notificationConfig')) return undefined
  named = undefined
  return device.brand === 'HUAWEI' ? undefined : forgetAreas()
})
