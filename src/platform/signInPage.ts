import { openAuthSessionAsync } from 'expo-web-browser'
import { inOwnWindow } from './windows'

/** Where the sign-in page of another service leads back to. */
export const returnAddress = (): string => 'tolvarinv2://signIn'

/** Opens the page in the device's own browser. Gives the address that it has led back to; nothing when the user left it. */
export const openSignInPage = async (address: string): Promise<string | undefined> => {
  const ended = await inOwnWindow(() => openAuthSessionAsync(address, returnAddress()))
  return ended.type === 'success' ? ended.url : undefined
}
