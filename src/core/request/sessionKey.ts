import { url } from '../config'
import { sessionAsKey, sessionWord } from '../sessionUser'

/** Sessions leave the app for these addresses alone. */
export const isOwnServer = (address: string): boolean => [url.serverUrl, url.kpiServerUrl].includes(address)

/** Only whole values, and those that are searched for: no script can have the id hidden in another text. */
const replaced = (json: string, value: string, other: string) => {
  const [from, to] = [value, other].map((text) => JSON.stringify(text).slice(1, -1))
  return json.replaceAll(`"${from}"`, () => `"${to}"`).replaceAll(`"%${from}%"`, () => `"%${to}%"`)
}

/** What the company's own server gets: the session id where the app has the word for it. */
export const withSessionKey = <Envelope>(envelope: Envelope, address: string): Envelope => {
  const id = sessionAsKey()
  if (!id || !isOwnServer(address)) return envelope
  const json = JSON.stringify(envelope)
  return json.includes(sessionWord) ? JSON.parse(replaced(json, sessionWord, id)) : envelope
}

/** Shorter ones can stand in a record by chance. */
const shortestSecret = 16

/**
 * An answer can bring back what was saved: scripts read it. And somebody may have written the word itself into a record: whoever
 * saves that next would leave his session there, for all to read.
 */
export const withoutSessionKey = (answer: string): string => {
  const id = sessionAsKey()
  if (!id) return answer
  const harmless = answer.includes(sessionWord) ? replaced(answer, sessionWord, sessionWord.slice(1, -1)) : answer
  return id.length >= shortestSecret ? replaced(harmless, id, sessionWord) : harmless
}
