import { Linking } from 'react-native'

// Addresses come from server records, scanned codes and messages: whatever is not on this list is not opened.
const schemes = /^(https?|mailto|tel|telprompt|sms|geo|maps|market|itms-apps):/i

/** Opens an address in the app that it belongs to. False when it is of no kind that we open, or nothing opens it. */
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

/** The app's page in the phone's settings. */
export const openSettings = () => void Linking.openSettings().catch(() => {})

/** The link that started the app, if one did. */
export const initialLink = async (): Promise<string | null> => (await Linking.getInitialURL()) ?? null

export const onLink = (opened: (address: string) => void): (() => void) => {
  const subscription = Linking.addEventListener('url', ({ url }) => opened(url))
  return () => subscription.remove()
}
