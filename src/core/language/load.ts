import { deleteTextFile, readTextFile, writeTextFile } from '@/platform/textFiles'
import { followers } from '../followed'
import { globValue } from '../globValue'
import { decomZ, type RequestOptions, serverDataChecked } from '../request'
import { getDeviceItem, onClearCache, setDeviceItem, setLocalStorage } from '../storage'
import type { Dict } from '../types'
import { isOn, removeAggregate } from '../values'
import { initLanguage } from './translate'

// The code comes from server rows and names a file.
const fileName = (code: unknown) => (/^[\w-]+$/.test(String(code)) ? `${code}.txt` : undefined)

export const readLanguageFile = async (code: string): Promise<string> => {
  const name = fileName(code)
  try {
    return (name && (await readTextFile(name))) || ''
  } catch {
    return ''
  }
}

export const writeLanguageFile = async (code: string, text: string): Promise<void> => {
  const name = fileName(code)
  if (name) await writeTextFile(name, text).catch(() => {})
}

const dropFile = async (code: string) => {
  const name = fileName(code)
  if (name) await deleteTextFile(name).catch(() => {})
}

export const deleteLanguageFile = async (): Promise<void> => {
  for (const { shortcode } of globValue.customerConfig?.lang ?? []) await dropFile(shortcode)
}
onClearCache(deleteLanguageFile)

const parse = (text: string): Dict<string> | undefined => {
  try {
    const texts = JSON.parse(text)
    return texts && typeof texts === 'object' && !Array.isArray(texts) ? texts : undefined
  } catch {
    return undefined
  }
}

/** The stored dictionary. A file that does not parse goes: kept, it would leave every label as its key for good. */
const storedDictionary = async (code: string) => {
  const text = await readLanguageFile(code)
  const texts = text ? parse(text) : undefined
  if (text && !texts) await dropFile(code)
  return texts
}

const fetchDictionary = async (code: string, options?: RequestOptions) => {
  try {
    const text = decomZ((await serverDataChecked('getlanguage', { languagecode: code }, '', options)) ?? '')
    const texts = parse(text)
    if (texts) await writeLanguageFile(code, text)
    return texts
  } catch {
    return undefined
  }
}

const choice = followers()
/** Runs when the user takes another language than before: what the server sent in the former one is out of date. */
export const onLanguageChosen = choice.subscribe

/** The dictionary of a language, asked for once and then kept; an empty one when there is none to be had. */
export const getLanguageJson = async (code: string): Promise<Dict<string>> => {
  const texts = (await storedDictionary(code)) ?? (await fetchDictionary(code))
  const former = (await getDeviceItem('selectedLanguage')) ?? 'mn'
  await setDeviceItem('selectedLanguage', code)
  if (former !== code) choice.tell()
  return texts ?? {}
}

/** Takes up the language of the last run. The built-in texts serve until the server's have come. */
export const loadStartupLanguage = async (): Promise<boolean> => {
  const code = (await getDeviceItem('selectedLanguage')) ?? 'mn'
  await initLanguage(code)
  const texts = (await storedDictionary(code)) ?? (await fetchDictionary(code, { quiet: true }))
  // Over a slow connection the user may have chosen another one meanwhile.
  return !texts || globValue.defaultLanguage !== code || initLanguage(code, texts)
}

/** Fills the tenant's list of languages, once. */
export const getLanguage = async (): Promise<void> => {
  const { customerConfig } = globValue
  if (!customerConfig || customerConfig.lang) return
  const result = await serverDataChecked('PL_MDVIEW_004', { systemmetagroupid: '1479096139478' }, 'dev', {
    quiet: true,
  })
  if (!result) return
  customerConfig.lang = Object.values<Dict>(removeAggregate(result)).filter((row) => isOn(row.isactive))
  setLocalStorage('customerConfig', customerConfig)
}
