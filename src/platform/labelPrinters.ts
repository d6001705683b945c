import { Platform } from 'react-native'
import { BleManager, type Device, State } from 'react-native-ble-plx'
import { appState } from './appState'
import { allowBluetooth } from './bluetoothPermission'
import { getItem, setItem } from './keyStore'
import { readPng } from './labels/png'
import { labelOf } from './labels/zpl'

export interface LabelPrinter {
  name: string
  address: string
}
export interface LabelPrinters {
  /** Turns Bluetooth on where that is possible, and gives the printers that the phone knows. */
  enable(): Promise<LabelPrinter[]>
  /** Those nearby. */
  scan(): Promise<LabelPrinter[]>
  connect(address: string): Promise<void>
  /** Prints a PNG picture, given as base64, on the printer connected last. */
  print(address: string, picture: string): Promise<void>
}

const service = '38eb4a80-c570-11e3-9507-0002a5d5c51b'
const input = '38eb4a82-c570-11e3-9507-0002a5d5c51b'
const scanTime = 6000

let manager: BleManager | undefined
const radio = () => {
  manager ??= new BleManager()
  return manager
}

/**
 * The state is not known at once after the start. An iPhone asks the user then whether the app may use Bluetooth, and they
 * take their time.
 */
const isOn = async () => {
  for (let tries = 0; tries < 10; tries++) {
    const state = await radio().state()
    if (appState() === 'inactive') tries = 0
    else if (state === State.Unauthorized) throw new Error('bluetoothRefused')
    else if (state !== State.Unknown && state !== State.Resetting) return state === State.PoweredOn
    await new Promise((done) => setTimeout(done, 200))
  }
  return false
}

const printerOf = ({ id, name, localName }: Device): LabelPrinter => ({ name: name ?? localName ?? '', address: id })

/** Android tells only of devices that this app is connected with, and it is so only while it prints. */
const lastPrinter = async (): Promise<LabelPrinter[]> => {
  const kept = await getItem('labelPrinter').catch(() => null)
  return kept ? [JSON.parse(kept)] : []
}

export const labelPrinters: LabelPrinters | undefined = {
  enable: async () => {
    if (!(await allowBluetooth())) throw new Error('bluetoothRefused')
    // Since Android 12 only the user can, and the wait for that would never end.
    if (Platform.OS === 'android' && Number(Platform.Version) < 31 && !(await isOn())) await radio().enable()
    if (!(await isOn())) throw new Error('bluetoothOff')
    const connected = (await radio().connectedDevices([service])).map(printerOf)
    const last = (await lastPrinter()).filter(({ address }) => connected.every((one) => one.address !== address))
    return [...connected, ...last]
  },
  scan: () =>
    new Promise((done, failed) => {
      const found = new Map<string, LabelPrinter>()
      const timer = setTimeout(() => {
        void radio().stopDeviceScan()
        done([...found.values()])
      }, scanTime)
      radio()
        .startDeviceScan(null, null, (error, device) => {
          if (device) found.set(device.id, printerOf(device))
          if (!error) return
          clearTimeout(timer)
          failed(error)
        })
        .catch(failed)
    }),
  connect: async (address) => {
    await radio().stopDeviceScan()
    if (!(await radio().isDeviceConnected(address))) {
      await radio().connectToDevice(address, { requestMTU: 512, timeout: 15_000 })
    }
    await radio().discoverAllServicesAndCharacteristicsForDevice(address)
  },
  print: async (address, picture) => {
    const label = labelOf(readPng(Uint8Array.from(atob(picture), (sign) => sign.charCodeAt(0))))
    const [device] = (await radio().connectedDevices([service])).filter(({ id }) => id === address)
    const size = Math.max(20, (device?.mtu ?? 23) - 3)
    try {
      // Each piece waits until the printer has taken the one before it.
      for (let at = 0; at < label.length; at += size) {
        const piece = btoa(label.slice(at, at + size))
        await radio().writeCharacteristicWithResponseForDevice(address, service, input, piece)
      }
      if (device) await setItem('labelPrinter', JSON.stringify(printerOf(device))).catch(() => {})
    } finally {
      await radio()
        .cancelDeviceConnection(address)
        .catch(() => {})
    }
  },
}

/** Phones have no window for printing a page. */
export const printPicture: ((address: string) => Promise<void>) | undefined = undefined
