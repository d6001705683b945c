import { getFormatDateAndTime } from '@/core/dates'
import { globValue } from '@/core/globValue'
import { formHost } from '@/core/hosts'
import { serverDataChecked } from '@/core/request'
import { getDeviceItem, onClearCache, setDeviceItem } from '@/core/storage'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, calcDistance, isBlank, replaceAll } from '@/core/values'
import { device } from '@/platform/device'
import { type AreaEvent, forgetAreas, watchAreas } from '@/platform/geofence'
import { showNotice } from '@/platform/localNotices'
import { currentPosition } from '@/platform/position'

/** Work areas, and what happens when the user comes to one or leaves it. */
interface Attendance extends Dict {
  /** Latitude and longitude, joined by a comma. */
  latlong?: string[] | Dict<string>
  /** Metres. */
  radius?: number | string
  title?: string
  inMessage?: string
  outMessage?: string
  command?: string
  param?: Dict
  /** Path of a field of the open form that takes the event in place of notice and command. */
  eventPath?: string
}

const storedAttendance = async (): Promise<Attendance | undefined> => {
  try {
    return JSON.parse((await getDeviceItem('notificationConfig')) ?? '') || undefined
  } catch {
    return undefined
  }
}

export const sendLocalNotification = (title?: string, message?: string): Promise<void> => {
  const text = replaceAll(message || 'мэдэгдэл', 'sysDateTime', getFormatDateAndTime(new Date()))
  return showNotice(title || 'Tolvarin ERP', text)
}

const noteEvent = (id: string, event: AreaEvent) => {
  globValue.userLocationType = { ...globValue.userLocationType, [id]: event }
}

/** The user has come to a work area or left it. */
export const handleAreaEvent = async (event: AreaEvent, id: string): Promise<void> => {
  noteEvent(id, event)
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
  await sendLocalNotification(title, event === 'enter' ? inMessage : outMessage).catch(() => {})
  const parameters = { ...param, attendancedatetime: getFormatDateAndTime(new Date()) }
  if (command) await serverDataChecked(command, parameters, 'dev').catch(() => {})
}

const areasOf = ({ latlong, radius }: Attendance) =>
  asList<string>(latlong).map((point) => {
    const [latitude, longitude] = String(point).split(',')
    // Scripts know an area by the decimals of its latitude.
    const identifier = latitude.split('.')[1]?.trim() ?? ''
    return { identifier, latitude: Number(latitude), longitude: Number(longitude), radius: Number(radius) }
  })

/** Notes in which areas the user is now, and has the system watch them, once for a device. */
export const addBoundary = async (given?: Attendance): Promise<void> => {
  const attendance = given ?? (await storedAttendance())
  if (isBlank(attendance?.latlong)) return
  const areas = areasOf(attendance!)
  currentPosition()
    .then((here) => {
      if (!here) return
      for (const { identifier, latitude, longitude, radius } of areas) {
        const away = calcDistance(here.latitude, here.longitude, latitude, longitude)
        noteEvent(identifier, away < radius ? 'enter' : 'exit')
      }
      globValue.userLocationTypeId = areas.map(({ identifier }) => identifier)
    })
    .catch(() => {})
  if (await getDeviceItem('boundaryAdded')) return
  try {
    await watchAreas(areas)
    await setDeviceItem('boundaryAdded', '1')
  } catch (error) {
    console.log('[ACTIVE] - Error:', error)
  }
}

// On these devices the system keeps what it was told to watch.
onClearCache(() => (device.brand === 'HUAWEI' ? undefined : forgetAreas()))
