import { File, Paths } from 'expo-file-system'

/** Downloads a file to stay; ends with its local address. Fails on anything but success within the time. */
export const saveFile = async (address: string, name: string, milliseconds: number): Promise<string> => {
  const late = new AbortController()
  const timer = setTimeout(() => late.abort(), milliseconds)
  try {
    const options = { idempotent: true, signal: late.signal }
    return (await File.downloadFileAsync(address, new File(Paths.document, name), options)).uri
  } finally {
    clearTimeout(timer)
  }
}

/** Where a saved file is now: an update of the app moves its folder on iPhones. */
export const savedFile = (address: string): string =>
  address.startsWith('file:') ? new File(Paths.document, address.slice(address.lastIndexOf('/') + 1)).uri : address
