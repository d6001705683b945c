import { Linking } from 'react-native'
import { openDocument } from './documents'
import { isOwnPage } from './ownPage'

// Addresses come from server records, scanned codes and messages. They may lead into any other app, such as a bank's; what
// runs code or reads files is not opened.
const refused = /^(javascript|vbscript|data|blob|file|filesystem|content|intent|android-app|about|view-source):/i

/** Opens an address in the app that it belongs to. False when it is of no kind that we open, or nothing opens it. */
export const openLink = async (address: unknown): Promise<boolean> => {
  // Browsers read a scheme without the breaks and tabs in it.
  const link = String(address ?? '')
    .replace(/[\p{Cc}]/gu, '')
    .trim()
  if (!/^[a-z][a-z\d+.-]*:/i.test(link) || refused.test(link)) return false
  if (isOwnPage(link)) return openDocument(link, 'html', link.split(/[?#]/)[0].split('/').at(-1)!)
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
