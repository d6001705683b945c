import { setPageLanguage } from '@/platform/pageLanguage'
import { followed } from '../followed'
import { globValue } from '../globValue'
import type { Dict } from '../types'
import { en, mn } from './dictionary'
import { ownTexts, sentences } from './ownTexts'

// Lookup is by own member and nothing else: keys and texts may hold dots, colons, braces or the word "constructor".
const current = followed<{ code: string; texts: Dict<string> }>({ code: 'mn', texts: mn.translation })

/**
 * Takes a dictionary into use. Over the two built-in languages the server's texts win; for any other language the
 * built-in Mongolian texts do, and its dictionary adds what they lack.
 */
export const initLanguage = async (code: string, served: Dict<string | null> = {}): Promise<true> => {
  // A word that somebody has added and not yet written comes as null, or empty.
  const dictionary = Object.fromEntries(Object.entries(served).filter(([, word]) => word)) as Dict<string>
  globValue.defaultLanguage = code
  const texts =
    code === 'mn' || code === 'en'
      ? { ...(code === 'en' ? en : mn).translation, ...dictionary }
      : { ...dictionary, ...mn.translation }
  setPageLanguage(code)
  current.set({ code, texts })
  return true
}

/** The text of a dictionary key; any other text comes back as it is. */
export const translate = (key: unknown): string => {
  const text = String(key ?? '')
  const { code, texts } = current.now()
  if (Object.hasOwn(texts, text)) return String(texts[text])
  const [wording, english] = Object.hasOwn(ownTexts, text)
    ? ownTexts[text]
    : [text, Object.hasOwn(sentences, text) ? sentences[text] : text]
  // A company's dictionary may know a text of ours by its wording.
  if (Object.hasOwn(texts, wording)) return String(texts[wording])
  return code === 'en' ? english : wording
}

/** A text that names something; "%" holds the place of the name. */
export const translateWith = (text: string, name: unknown): string => translate(text).replace('%', () => String(name))

/** The code of the language in use. A component that calls it draws again when another language is taken. */
export const useLanguage = (): string => current.use().code
