import { Platform } from 'react-native'
import { globValue } from '@/core/globValue'
import { scanQrCode } from '@/core/scanCode'
import { getDeviceItem, removeDeviceItem } from '@/core/storage'
import type { Dict } from '@/core/types'
import * as geofence from '@/platform/geofence'
import { openLink } from '@/platform/links'
import { findPosition } from '@/platform/position'
import { settled } from '@/session/testServer'
import { runHandler } from '..'
import { refAt, scriptForms } from '../testForm'

jest.mock('@/platform/position', () => ({
  ...jest.requireActual('@/platform/position'),
  ...{ findPosition: jest.fn(), currentPosition: jest.fn(async () => null) },
}))
jest.mock('@/platform/links', () => ({ openLink: jest.fn(async () => true) }))
jest.mock('@/platform/address', () => ({ placeNames: async () => ['Сүхбаатар', 'Улаанбаатар'] }))
jest.mock('@/core/scanCode', () => ({ scanQrCode: jest.fn() }))
jest.mock('@/core/config', () => {
  const config = jest.requireActual('@/core/config')
  config.settings.labelAppUrl = 'https://labels/'
  return config
})

let forms: Awaited<ReturnType<typeof scriptForms>>
beforeAll(async () => {
  forms = await scriptForms()
})
afterAll(() => forms.server.close())
beforeEach(() => {
  forms.reset()
  ;(findPosition as jest.Mock).mockResolvedValue({ latitude: 47.9, longitude: 106.9 })
})
const open = (loadexpressionstring: string, data: Dict = {}) =>
  forms.open({ metadataid: '1', loadexpressionstring }, data)

test.each([
  ["[here] = getuserlocationrealtime(); [name] = getlocationname('47.9|106.9');", '47.9|106.9'],
  ["getUserLocation('here'); [name] = getlocationname('47.9|106.9');", '47.9|106.9'],
  ["getuserlocationAuto('here'); [name] = getlocationname('47.9|106.9');", '47.9, 106.9'],
])('%s', async (text, here) => {
  await open(text)
  await settled()
  expect(globValue.data).toMatchObject({ here, name: ' Сүхбаатар Улаанбаатар' })
})

test('a position that comes late is written into the form that has asked for it', async () => {
  let found = (_: unknown) => {}
  ;(findPosition as jest.Mock).mockReturnValue(new Promise((done) => (found = done)))
  const data: Dict = {}
  await open("getuserlocation('here');", data)
  forms.navigator.open({})
  found({ latitude: 1, longitude: 2 })
  await settled()
  expect(globValue.data).toEqual({})
  expect(forms.history[0].data).toEqual({ here: '1|2' })
})

test('a row that asks for a position or a code gets it', async () => {
  const rows = { 0: { name: 'А' }, 1: { name: 'Б', rowsIndex: 1 } }
  await open("[rows.name].change() { getuserlocation('rows.place'); readQrCode('Rows.Code') }", { rows })
  await runHandler(globValue.mainConfig!, globValue.expression!.rows.namefunction, refAt('rows', 1))
  const [[, read]] = (scanQrCode as jest.Mock).mock.calls
  read('8650')
  await settled()
  const row = { name: 'Б', rowsIndex: 1, place: '47.9|106.9', code: '8650' }
  expect(globValue.data.rows).toEqual({ 0: { name: 'А' }, 1: row })
  const field = expect.objectContaining({ parampath: 'rows.code', value: '8650' })
  expect(forms.formHost.changeField).toHaveBeenCalledWith(
    field,
    expect.objectContaining({ name: 'Б' }),
    expect.anything(),
  )
})

test.each([
  ['off', 'turnOnLocation'],
  ['denied', 'askLocationPermission'],
  ['late', 'positionUnknown'],
])('a script that waits for a position goes on without one (%s)', async (why, message) => {
  ;(findPosition as jest.Mock).mockResolvedValue(why)
  await open("[here] = getuserlocationrealtime(); [after] = 'yes';")
  expect(globValue.data).toMatchObject({ here: '', after: 'yes' })
  expect(forms.shown).toHaveBeenCalledWith(expect.objectContaining({ message }))
})

test.each([
  ['47.918,106.917|106.92,47.925', ['47.918,106.917', '47.925,106.92']],
  ['47.918|106.917 | 106.92|47.925', ['47.918,106.917', '47.925,106.92']],
  ['47.918|106.917', ['47.918,106.917']],
])('work areas are kept: %s', async (points, latlong) => {
  await open(`setLocationNotification('${points}', 200, 'T', 'In', 'Out', 'MARK', 'id@employeeid', '');`, { id: 5 })
  await settled()
  const kept = JSON.parse((await getDeviceItem('notificationConfig')) ?? '')
  expect(kept).toMatchObject({ latlong, radius: 200, command: 'MARK', param: { employeeid: '5' } })
})

test('before work areas are watched Android tells why; an iPhone shows the way to its settings afterwards, once', async () => {
  await removeDeviceItem('boundaryAddedShowSettings')
  jest.spyOn(geofence, 'canAskToWatch').mockResolvedValue(true)
  const watched = jest.spyOn(geofence, 'watchAreas').mockClear()
  const told = () => forms.shown.mock.calls.map(([{ message }]) => message)
  const ask = () =>
    open("setLocationNotification('47.918,106.917', 200, 'T', 'In', 'Out', 'MARK', '', '');").then(() => settled())
  await ask()
  if (Platform.OS === 'ios') {
    await ask()
    expect([told(), watched.mock.calls.length]).toEqual([['autoAttendanceTextIOS'], 2])
    // It never comes again: no other message may take its place unread.
    expect(forms.shown.mock.calls[0][0].lasting).toBe(true)
    return
  }
  expect([told(), watched.mock.calls.length]).toEqual([['autoAttendanceTextAndroid'], 0])
  forms.shown.mock.calls[0][0].handler!()
  await settled()
  expect(watched).toHaveBeenCalledTimes(1)
})

test('the label app gets the rows of a group and nothing else of it', async () => {
  await open('printlabel([rows]);', { rows: { 0: { name: 'А' }, 1: { name: 'Б' }, total: 2 } })
  const [[address]] = (openLink as jest.Mock).mock.calls
  const text = Buffer.from(address.replace('https://labels/data=', ''), 'base64').toString()
  expect(JSON.parse(text)).toEqual({ Command: 'PrintLabel', Parameters: [{ name: 'А' }, { name: 'Б' }] })
})
