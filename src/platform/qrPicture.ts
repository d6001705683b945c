import { scanFromURLAsync } from 'expo-camera'

/** The text of a QR code in a picture; nothing when there is none. Needs no camera. */
export const readQrPicture = async (address: string): Promise<string | undefined> => {
  const [code] = await scanFromURLAsync(address, ['qr'])
  // Android shortens the other text for people to read.
  return code?.raw || code?.data || undefined
}
