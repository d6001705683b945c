import { url } from '../config'
import { activeUserKeyId, loginUserInfo } from '../sessionUser'
import { hasWords, sessionWord, withoutWords } from '../sessionWord'

/** Sessions leave the app for these addresses alone. */
export const isOwnServer = (address: string): boolean => [url.serverUrl, url.kpiServerUrl].includes(address)

/**
 * What a server gets: the user's key where the app has a word for it, and nothing where that stands within a longer text, or
 * where the server is another one.
 */
export const withSessionKey = <Envelope>(envelope: Envelope, address: string): Envelope => {
  if (!hasWords()) return envelope
  const key = isOwnServer(address) ? activeUserKeyId() || loginUserInfo?.sessionid : ''
  return JSON.parse(JSON.stringify(envelope), (_, value) =>
    typeof value === 'string' ? withoutWords(value, key) : value,
  )
}

/** Shorter ones can stand in a record by chance. */
const shortestSecret = 16

/** An answer can bring back what was saved, and scripts read it. */
export const withoutSessionKey = (answer: string): string => {
  // Somebody may have read a word on this user's screen, and written it into a record.
  const harmless = withoutWords(answer)
  const id = activeUserKeyId() ? undefined : loginUserInfo?.sessionid
  if (!id || id.length < shortestSecret || !harmless.includes(id)) return harmless
  const word = sessionWord()
  return harmless.replaceAll(`"${id}"`, `"${word}"`).replaceAll(`"%${id}%"`, `"%${word}%"`)
}
