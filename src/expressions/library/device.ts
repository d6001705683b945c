import { Platform } from 'react-native'
import { settings } from '@/core/config'
import { CustomAlert, showToast, WidgetModal } from '@/core/dialogs'
import { stringToBase64 } from '@/core/files'
import { formHost } from '@/core/hosts'
import { translate } from '@/core/language'
import { scanQrCode } from '@/core/scanCode'
import { getDeviceItem, setDeviceItem } from '@/core/storage'
import type { FieldMeta } from '@/core/types'
import { asList, generateLatLong, getCoordinate, isBlank, lower } from '@/core/values'
import { placeNames } from '@/platform/address'
import { canAskToWatch } from '@/platform/geofence'
import { openLink, openSettings } from '@/platform/links'
import { findPosition, whyNoPosition } from '@/platform/position'
import { isAtWork, setAttendance } from '@/session'
import { runLater } from '../runs/later'
import type { ScriptRun } from '../runs/scriptRun'
import { flat, mapped } from './mapping'
import { liveRows } from './rows'
import { waits } from './waits'

/** Writes the position when it is known, into the form whose script has asked. */
const positionWriter = (separator: string) => (run: ScriptRun, path: string) => {
  const asked = findPosition().then((found) => {
    if (found === 'off' || found === 'notPrivate') {
      CustomAlert.show({ message: whyNoPosition[found], messageTitle: 'warning', type: 'alert' })
    }
    if (typeof found === 'string') return
    const text = `${found.latitude}${separator}${found.longitude}`
    const later = run.forLater()
    if (run.form.isOnScreen) void runLater(later, () => later.setValue(path, text))
    else void later.setValue(path, text)
  })
  run.form.expect(asked)
  return ''
}

/** No phone watches more. */
const mostAreas = 100

/**
 * "47.918,106.917|47.925,106.92", or with blanks around the bars that part points whose halves are parted by bars. One such
 * point alone is what the device's own position looks like.
 */
const pointsOf = (centres: string) => {
  const bar = centres.includes(' | ') ? ' | ' : '|'
  const points = bar === '|' && !centres.includes(',') ? [centres] : centres.split(bar, mostAreas)
  return points.map((point) => {
    const { lat, long } = generateLatLong(point)
    return `${lat},${long}`
  })
}

/** Says why the phone is going to ask. */
const explained = (): Promise<void> =>
  new Promise((resolve) => {
    CustomAlert.show({ message: 'autoAttendanceTextAndroid', messageTitle: 'Location permission', handler: resolve })
  })

/** iPhones ask for "always" only in their settings: the way there is shown once. */
const showSettings = async () => {
  if (await getDeviceItem('boundaryAddedShowSettings')) return
  await setDeviceItem('boundaryAddedShowSettings', '1')
  CustomAlert.show({
    type: 'dialog',
    messageTitle: 'warning',
    message: 'autoAttendanceTextIOS',
    lasting: true,
    handler: () => {
      CustomAlert.hide()
      openSettings()
    },
  })
}

export const deviceFunctions = {
  getuserlocation: positionWriter('|'),
  getuserlocationAuto: positionWriter(', '),

  getuserlocationrealtime: waits(async () => {
    const found = await findPosition()
    if (typeof found !== 'string') return `${found.latitude}|${found.longitude}`
    const messageTitle = found === 'late' ? 'error' : 'warning'
    CustomAlert.show({ message: whyNoPosition[found], messageTitle, type: 'alert' })
    return ''
  }),

  setLocationNotification: (
    run: ScriptRun,
    centres: string,
    radius: number,
    title: string,
    inMessage: string,
    outMessage: string,
    command: string,
    mapping: string,
    eventPath: string,
  ) => {
    if (isBlank(centres)) return
    const param = flat(mapped(run, mapping, { number: 'leading', dotted: 'path', strict: true }))
    const texts = { title, inMessage, outMessage, command }
    const attendance = { latlong: pointsOf(centres), radius, ...texts, param, check: 1, eventPath }
    const register = async () => {
      if (Platform.OS === 'android' && (await canAskToWatch())) await explained()
      await setAttendance(attendance)
      if (Platform.OS === 'ios') await showSettings()
    }
    void register().catch(() => {})
  },

  checkUserLocationInPosition: waits(() => isAtWork()),

  getlocationname: waits(async (_run: ScriptRun, text: string) => {
    const { latitude, longitude } = getCoordinate(text)
    const names = await placeNames(latitude, longitude, settings.mapsKey)
    return (names ?? []).map((name) => ` ${name}`).join('')
  }),

  readQrCode: (run: ScriptRun, path: string, status = '0') => {
    const { form } = run
    form.now.qrReaderStatus = status
    const name = lower(path)
    const field = name
      ? { parampath: name, paramrealpath: name, datatype: 'scanner' }
      : asList<FieldMeta>(form.config.barCode)[0]
    if (!field) throw new Error('The form has no field for a code')
    if (WidgetModal.isVisible()) WidgetModal.hide()
    scanQrCode(field, (value) => {
      void run.withoutTurn().setValue(field.paramrealpath!, value)
      return formHost.changeField({ ...field, value }, run.row, form.config)
    })
  },

  /** Scripts go on meanwhile: nothing comes of it that they could need. */
  printlabel: async (_run: ScriptRun, rows: unknown) => {
    const content = { Command: 'PrintLabel', Parameters: liveRows(rows) }
    const link = settings.labelAppUrl && `${settings.labelAppUrl}data=${stringToBase64(JSON.stringify(content))}`
    if (!link || !(await openLink(link))) showToast(translate('printerNotOpened'))
  },
}
