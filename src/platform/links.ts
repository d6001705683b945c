import { Linking } from 'react-native'

const schemes = /^(https?|mailto|tel|sms|geo|market|itms-apps|maps):/i

/** Opens an address that came from outside, in the app that it belongs to. False when it is of no kind that we open. */
export const openLink = async (address: unknown): Promise<boolean> => {
  const link = String(address ?? '').trim()
  if (!schemes.test(link)) return false
  try {
    await Linking.openURL(link)
    return true
  } catch {
    return false
  }
}
