import { formatDate, strtotime } from '@/core/dates'
import { getDefaultValue } from '@/core/display'
import { calcDistance, getCoordinate, inDigits, isEmpty } from '@/core/values'
import { device, ipAddress } from '@/platform/device'
import { checkDisabled, checkIsShow } from '../state'
import { waits } from './waits'

const number = (value: unknown) => (Number.isNaN(Number(value)) ? 0 : Number(value))

const hoursOfYear = 52.177457 * 168

/** "+0.5 year" in hours; the date reader knows whole units only. */
const wholeUnits = (shift: string) => {
  if (!shift.includes('.') || !/year/i.test(shift)) return shift
  const sign = /^[+-]/.test(shift) ? shift[0] : '+'
  return `${sign}${Math.ceil(hoursOfYear * number(shift.replace(/[^\d.]/g, '')))} hour`
}

const dateModify = (date: unknown, shift: unknown) => {
  const base = date === 'sysdate' ? formatDate(new Date()) : date
  const moved = strtotime(wholeUnits(String(shift ?? '')), base as string)
  return moved === false ? '' : formatDate(moved)
}

const nothing = () => {}

/** Functions that work on what they are given. */
export const valueFunctions = {
  checkIsShow,
  checkDisabled,

  getImei: waits(async () => device.uniqueId),
  getIp: waits(ipAddress),
  getCallerType: () => 'mobile',
  getSessionInfo: (macro: string) => getDefaultValue(macro),

  userlocationdistance: (from: string, to: string, radius?: number | string) => {
    const [start, end] = [getCoordinate(from), getCoordinate(to)]
    const metres = calcDistance(start.latitude, start.longitude, end.latitude, end.longitude)
    return isEmpty(radius) ? metres : metres <= Number(radius)
  },

  getStringToNumber: (text: unknown) => number(inDigits(String(text ?? '')).replace(/[^\d.]/g, '')),
  t2number: (text: unknown) => number(String(text ?? '').replace(/,/g, '')),
  round: (value: unknown) => Math.round(Number(value)),
  dateModify,
  datemodify: dateModify,

  // Texts are shared with the browser version of the system, where these do something.
  showpopdtl: nothing,
  setaggregatecolumns: nothing,
  hideDetailFilter: nothing,
  isClosedFiscalPeriod: nothing,
  checkFiscalPeriod: nothing,
  changeColumnName: nothing,
  hideProcessDialog: nothing,
  location: Object.freeze({ reload: nothing }),
}
