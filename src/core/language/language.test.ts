import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { globValue } from '../globValue'
import { ecomZ, serverDataChecked } from '../request'
import { getDeviceItem, getLocalStorage, setDeviceItem } from '../storage'
import {
  getLanguage,
  getLanguageJson,
  initLanguage,
  loadStartupLanguage,
  mn,
  onLanguageChosen,
  readLanguageFile,
  translate,
  writeLanguageFile,
} from '.'
import { ownTexts, sentences } from './ownTexts'

jest.mock('../request', () => ({ ...jest.requireActual('../request'), serverDataChecked: jest.fn() }))
const ask = serverDataChecked as jest.Mock

beforeEach(() => {
  ask.mockReset()
})

test('there is a text for every key that the app asks for', () => {
  const folder = join(__dirname, '..', '..')
  const files = (readdirSync(folder, { recursive: true }) as string[]).filter((file) => /(?<!\.test)\.tsx?$/.test(file))
  const asked = files.flatMap((file) => {
    const code = readFileSync(join(folder, file), 'utf8')
    // What these are given is translated when it is shown.
    const told = code.matchAll(/\b(?:refuse\(|message(?:Title)?: )'(\w+)'/g)
    return [...code.matchAll(/\btranslate(?:With)?\('([^']+)'/g), ...told]
  })
  const keys = new Set(asked.map(([, key]) => key))
  expect(keys.size).toBeGreaterThan(50)
  expect([...keys].filter((key) => !Object.hasOwn({ ...mn.translation, ...ownTexts, ...sentences }, key))).toEqual([])
  // Servers know these and no others: new ones belong among the app's own.
  expect(Object.keys(mn.translation)).toHaveLength(188)
})

test('the server corrects the built-in languages and only completes the others', async () => {
  const served = { login: 'Вход', own: 'Своё: {{name}}', save: null, back: '' }
  const words = () => Object.keys(served).map(translate)
  await initLanguage('en', served)
  expect(words()).toEqual(['Вход', 'Своё: {{name}}', 'Save', 'Back'])
  await initLanguage('ru', served)
  expect(words()).toEqual(['Нэвтрэх', 'Своё: {{name}}', 'Хадгалах', 'Буцах'])
  expect(globValue.defaultLanguage).toBe('ru')
  // Its company has translated a text of the app by its wording.
  await initLanguage('ru', { 'Сагс хоосон байна': 'Корзина пуста' })
  expect(['basketEmpty', 'Сагс хоосон байна'].map(translate)).toEqual(['Корзина пуста', 'Корзина пуста'])
  for (const text of ['no such key', 'Цаг: 10:30. Дуусав', 'constructor', 'toString', ''])
    expect(translate(text)).toBe(text)
})

test('a dictionary is asked for once; a broken file is replaced', async () => {
  ask.mockResolvedValue(ecomZ({ login: 'Орох' }))
  await setDeviceItem('selectedLanguage', 'mn')
  await writeLanguageFile('mn', '{"login": ')
  expect(await loadStartupLanguage()).toBe(true)
  expect(await loadStartupLanguage()).toBe(true)
  expect(ask).toHaveBeenCalledTimes(1)
  expect([translate('login'), translate('save')]).toEqual(['Орох', 'Хадгалах'])
})

test('without a server the built-in texts serve, and the next start asks again', async () => {
  const chosen = jest.fn()
  onLanguageChosen(chosen)
  ask.mockRejectedValue(new Error('offline'))
  expect(await getLanguageJson('en')).toEqual({})
  expect([await getDeviceItem('selectedLanguage'), await readLanguageFile('en')]).toEqual(['en', ''])
  await loadStartupLanguage()
  expect([translate('login'), ask.mock.calls.length, chosen.mock.calls.length]).toEqual(['Login', 2, 1])
})

test('a language code from the server cannot name another file', async () => {
  await writeLanguageFile('../secret', '{}')
  expect(await readLanguageFile('../secret')).toBe('')
})

test('the list of languages is fetched once and stored with the company', async () => {
  globValue.customerConfig = { serverUrl: 'x' }
  ask.mockResolvedValue({
    0: { shortcode: 'mn', isactive: '1' },
    1: { shortcode: 'fr', isactive: '0' },
    paging: { page: '1' },
  })
  await getLanguage()
  await getLanguage()
  expect(ask).toHaveBeenCalledTimes(1)
  expect(getLocalStorage('customerConfig').lang).toEqual([{ shortcode: 'mn', isactive: '1' }])
})
