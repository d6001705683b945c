import { Platform } from 'react-native'
import { labelPrinters } from '../labelPrinters'

let mockState = 'PoweredOn'
let mockApp = 'active'
jest.mock('../appState', () => ({ appState: () => mockApp }))

/** As on Android: only devices that the app itself is connected with are known. */
jest.mock('react-native-ble-plx', () => {
  const connected = new Map<string, object>()
  class BleManager {
    state = async () => mockState
    // As since Android 12: it waits until the user has switched it on.
    enable = () => new Promise(() => {})
    connectedDevices = async () => [...connected.values()]
    stopDeviceScan = async () => {}
    isDeviceConnected = async (id: string) => connected.has(id)
    connectToDevice = async (id: string) => void connected.set(id, { id, name: 'ZQ320', localName: null, mtu: 512 })
    discoverAllServicesAndCharacteristicsForDevice = async () => {}
    writeCharacteristicWithResponseForDevice = async () => {}
    cancelDeviceConnection = async (id: string) => void connected.delete(id)
  }
  return { BleManager, State: { PoweredOn: 'PoweredOn', Unknown: 'Unknown', Unauthorized: 'Unauthorized' } }
})
jest.mock('../bluetoothPermission', () => ({ allowBluetooth: async () => true }))
jest.mock('../keyStore', () => {
  const kept = new Map<string, string>()
  return {
    getItem: async (key: string) => kept.get(key) ?? null,
    setItem: async (key: string, value: string) => void kept.set(key, value),
  }
})

const dot = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

test('the printer of the last bill is offered at once for the next one', async () => {
  expect(await labelPrinters!.enable()).toEqual([])
  await labelPrinters!.connect('AA:BB')
  await labelPrinters!.print('AA:BB', dot)
  expect(await labelPrinters!.enable()).toEqual([{ name: 'ZQ320', address: 'AA:BB' }])
})

test('with Bluetooth off the search for a printer ends, and says so', async () => {
  mockState = 'PoweredOff'
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(34)
  await expect(labelPrinters!.enable()).rejects.toThrow('bluetoothOff')
})

test.each([
  ['allows it', 'PoweredOn', 'found'],
  ['refuses it', 'Unauthorized', 'bluetoothRefused'],
])('an iPhone asks its user about Bluetooth, who thinks and then %s', async (_, state, result) => {
  jest.useFakeTimers()
  mockState = 'Unknown'
  const answer = labelPrinters!.enable().then(
    () => 'found',
    ({ message }) => message,
  )
  mockApp = 'inactive'
  await jest.advanceTimersByTimeAsync(30_000)
  mockApp = 'active'
  mockState = state
  await jest.advanceTimersByTimeAsync(1000)
  expect(await answer).toBe(result)
  jest.useRealTimers()
})
