import { cacheKeys, readCache, writeCache } from '@/platform/cacheStore'
import { secretText } from '@/platform/secretText'
import { loginUserInfo } from './sessionUser'
import { getLocalStorage, setLocalStorage } from './storage'
import { asList } from './values'

// For the server, the session id of a user without a key is the key. Records, descriptions and scripts hold a word for it
// alone; the request layer puts the key in its place on the way to the company's own server, and back. Each session has a
// word of its own, and none leaves the app: nobody else can write it into a record or print it as a code.

const beginning = '{session '
const entry = 'sessionWords'

/** Those made since the app was started, by the user's id. */
const made = new Map<string | undefined, string[]>()
/** All of the user's words: baskets, stored answers and half-filled forms outlive their session. */
const ownWords = (): Set<string> =>
  new Set([...asList<string>(getLocalStorage(entry)), ...(made.get(loginUserInfo?.id) ?? [])])

let latest: { session?: string; word: string } | undefined

/** Stands for the key of the signed-in user. */
export const sessionWord = (): string => {
  const session = loginUserInfo?.sessionid
  if (!latest || latest.session !== session) {
    latest = { session, word: `${beginning}${secretText()}}` }
    const words = [...ownWords(), latest.word]
    made.set(loginUserInfo?.id, words)
    setLocalStorage(entry, words)
  }
  return latest.word
}

const former = '"{session of the user}"'
/**
 * An earlier version had one word for everybody, which anybody can write. It counts in the baskets that are left of it at the
 * user's first sign-in since: what comes into them later is what somebody has written.
 */
export const renewBaskets = (): void => {
  if (getLocalStorage(entry) !== null) return
  try {
    for (const key of cacheKeys()) {
      const text = key.startsWith('basket') ? readCache(key) : null
      if (text?.includes(former)) writeCache(key, text.replaceAll(former, `"${sessionWord()}"`))
    }
    setLocalStorage(entry, [...ownWords()])
  } catch {}
}

/** The text without the user's words. One that is nothing else, or searches for one, gets the key instead. */
export const withoutWords = (text: string, key = ''): string => {
  if (!text.includes(beginning)) return text
  const words = ownWords()
  const [, before, whole, after] = text.match(/^(%?)(\{session [^{}%]*\})(%?)$/) ?? []
  if (words.has(whole)) return before + key + after
  return [...words].reduce((rest, word) => rest.replaceAll(word, ''), text)
}

/** Most users have keys, and no word was ever made for them. */
export const hasWords = (): boolean => ownWords().size > 0
