import { scanFromURLAsync } from 'expo-camera'

/** The text of a QR code in a picture; nothing when there is none. Needs no camera. */
export const readQrPicture = async (address: string): Promise<string | undefined> =>
  (await scanFromURLAsync(address, ['qr']))[0]?.data || undefined
