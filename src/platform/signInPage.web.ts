import { maybeCompleteAuthSession, openAuthSessionAsync } from 'expo-web-browser'

export const returnAddress = (): string => `${location.origin}/`

// In the small window that comes back from there: it tells this page, and closes.
try {
  maybeCompleteAuthSession()
} catch {
  // A browser that forbids pages to store anything has no such window; the app runs all the same.
}

export const openSignInPage = async (address: string): Promise<string | undefined> => {
  const ended = await openAuthSessionAsync(address, returnAddress())
  return ended.type === 'success' ? ended.url : undefined
}
