import { File, Paths } from 'expo-file-system'
import { download } from './download'

/** Downloads a file to stay; ends with its local address. Fails on anything but success within the time. */
export const saveFile = async (address: string, name: string, milliseconds: number): Promise<string> => {
  const late = new AbortController()
  const timer = setTimeout(() => late.abort(), milliseconds)
  try {
    return (await download(address, new File(Paths.document, name), late.signal)).uri
  } finally {
    clearTimeout(timer)
  }
}

/** Where a saved file is now: an update of the app moves its folder on iPhones. */
export const savedFile = (address: string): string =>
  address.startsWith('file:') ? new File(Paths.document, address.slice(address.lastIndexOf('/') + 1)).uri : address
