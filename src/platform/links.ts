import { Linking } from 'react-native'
import { isHarmful, isOwnPage, schemeOf } from './addressKinds'
import { openDocument } from './documents'
import { noteStaying } from './leaving'

/**
 * Opens an address in the app that it belongs to. It may come from a record, a scanned code or a message. False when it is
 * of no kind that we open, or nothing opens it.
 */
export const openLink = async (address: unknown): Promise<boolean> => {
  // People write web addresses as they say them.
  const link = String(address ?? '')
    .trim()
    .replace(/^(?:www\.|(?:[\w-]+\.)+[a-z]{2,}(?=[/?#]|$))/i, 'http://$&')
  if (!schemeOf(link) || isHarmful(link)) return false
  if (isOwnPage(link)) return !!(await openDocument(link, 'html', link.split(/[?#]/)[0].split('/').at(-1)!))
  try {
    noteStaying()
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
