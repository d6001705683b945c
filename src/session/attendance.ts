import { getFormatDateAndTime } from '@/core/dates'
import { globValue } from '@/core/globValue'
import { formHost } from '@/core/hosts'
import { failureKind, serverData } from '@/core/request'
import { getDeviceItem, onClearCache, setDeviceItem } from '@/core/storage'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isBlank, replaceAll } from '@/core/values'
import { device } from '@/platform/device'
import { type AreaEvent, forgetAreas, watchAreas } from '@/platform/geofence'
import { showNotice } from '@/platform/localNotices'
import { currentPosition } from '@/platform/position'
import { type Attendance, areasOf, eventsAt } from './areas'

const stored = async <Value>(key: string): Promise<Value | undefined> => {
  try {
    return JSON.parse((await getDeviceItem(key)) ?? '') || undefined
  } catch {
    return undefined
  }
}
const store = (key: string, value: unknown) => setDeviceItem(key, JSON.stringify(value))

export const storedAttendance = () => stored<Attendance>('notificationConfig')

export const sendLocalNotification = (title?: string, message?: string): Promise<void> => {
  const text = replaceAll(message || 'мэдэгдэл', 'sysDateTime', getFormatDateAndTime(new Date()))
  return showNotice(title || 'Tolvarin ERP', text)
}

const noteEvents = (events: Dict<AreaEvent>) => {
  globValue.userLocationType = { ...globValue.userLocationType, ...events }
}

// Events come while no screen runs, one after the other and at the same time: each waits for those before it.
let last: Promise<unknown> = Promise.resolve()
const inTurn = <Result>(work: () => Promise<Result>): Promise<Result> => {
  const next = last.then(work, work)
  last = next.catch(() => {})
  return next
}

/** Where the user was last, by area: the system tells the same again after a restart, and when it is asked to watch. */
const lastEvents = () => stored<Dict<AreaEvent>>('areaEvents').then((events) => events ?? {})

interface Mark {
  command: string
  parameters: Dict
}
const unreached = ['timeout', 'unreachable', 'cutOff', 'errorPage', 'canceled', 'unreadable']

const pause = 60_000
let retry: ReturnType<typeof setTimeout> | undefined

const send = async (marks: Mark[]) => {
  clearTimeout(retry)
  const left = [...marks]
  while (left.length) {
    const [{ command, parameters }] = left
    try {
      await serverData(command, parameters, 'dev', { quiet: true })
    } catch (error) {
      if (unreached.includes(failureKind(error) ?? '')) {
        retry = setTimeout(sendAttendance, pause)
        break
      }
    }
    left.shift()
    await store('unsentAttendance', left)
  }
}

/** Sends what could not be sent when it happened, in its order. */
export const sendAttendance = () =>
  inTurn(async () => {
    const waiting = await stored<Mark[]>('unsentAttendance')
    if (waiting?.length) await send(waiting)
  })

/** The user has come to a work area or left it. */
export const handleAreaEvent = (event: AreaEvent, id: string): Promise<void> =>
  inTurn(async () => {
    noteEvents({ [id]: event })
    globValue.userLocationTypeId = id
    const attendance = await storedAttendance()
    if (!attendance) return
    const { title, inMessage, outMessage, command, param, eventPath } = attendance
    if (eventPath) {
      const isMeant = ({ parampath }: FieldMeta) => parampath?.toLowerCase() === eventPath.toLowerCase()
      const field = asList<FieldMeta>(globValue.mainConfig?.attrLink).find(isMeant)
      if (field) await formHost.changeField(field)
      return
    }
    const before = await lastEvents()
    if (before[id] === event) return
    await store('areaEvents', { ...before, [id]: event })
    // Who was never there has not left.
    if (!before[id] && event === 'exit') return
    await sendLocalNotification(title, event === 'enter' ? inMessage : outMessage).catch(() => {})
    if (!command) return
    const mark = { command, parameters: { ...param, attendancedatetime: getFormatDateAndTime(new Date()) } }
    const marks = [...((await stored<Mark[]>('unsentAttendance')) ?? []), mark]
    await store('unsentAttendance', marks)
    await send(marks)
  })

/**
 * Has the system watch the work areas. It forgets them now and then, and misses events while the app is shut: at each
 * start they are watched anew, and what has changed meanwhile is made up for.
 */
export const addBoundary = async (given?: Attendance): Promise<void> => {
  const attendance = given ?? (await storedAttendance())
  if (isBlank(attendance?.latlong)) return
  const areas = areasOf(attendance!)
  await watchAreas(areas)
  await setDeviceItem('boundaryAdded', '1')
  const here = await currentPosition().catch(() => null)
  if (!here) return
  for (const [id, event] of Object.entries(eventsAt(areas, here))) await handleAreaEvent(event, id)
  globValue.userLocationTypeId = areas.map(({ identifier }) => identifier)
}

/** Replaces the work areas and what happens there. When they cannot be watched, all stays as it was. */
export const setAttendance = async (attendance: Attendance): Promise<boolean> => {
  const before = await storedAttendance()
  await store('notificationConfig', attendance)
  const isSame = JSON.stringify(before?.latlong) === JSON.stringify(attendance.latlong)
  if (!isSame) await store('areaEvents', {})
  try {
    await addBoundary(attendance)
    return true
  } catch (error) {
    console.log('The work areas cannot be watched:', (error as Error).message)
    await store('notificationConfig', before ?? null)
    return false
  }
}

/** Whether the user stands in one of the work areas now. */
export const isAtWork = async (): Promise<boolean> => {
  const [attendance, here] = [await storedAttendance(), await currentPosition().catch(() => null)]
  globValue.userLocationType ??= {}
  globValue.userLocationTypeId ??= []
  return !!attendance && !!here && Object.values(eventsAt(areasOf(attendance), here)).includes('enter')
}

// On these devices the system keeps what it was told to watch.
onClearCache(() => (device.brand === 'HUAWEI' ? undefined : forgetAreas()))
