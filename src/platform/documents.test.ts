import { File } from 'expo-file-system'
import { shareAsync } from 'expo-sharing'
import { openDocument } from './documents'

/** As on Android: the kind of a file is read off names of Latin letters only, and nothing fetches "data:". */
jest.mock('expo-file-system', () => {
  const kinds: Record<string, string> = { pdf: 'application/pdf', txt: 'text/plain' }
  class File {
    static preview = jest.fn(async (file: File, { mimeType = file.type }) => {
      if (!mimeType) throw new Error('Unsupported')
    })
    static downloadFileAsync = jest.fn()
    exists = false
    write = jest.fn(async () => {})
    name: string
    constructor(_folder: string, name: string) {
      this.name = name
    }
    get type() {
      return /^[\w.%()-]+$/.test(this.name) ? (kinds[this.name.split('.').at(-1)!] ?? null) : null
    }
  }
  return { File, Paths: { cache: 'cache' } }
})
jest.mock('expo-sharing', () => ({ isAvailableAsync: async () => true, shareAsync: jest.fn() }))

test.each([
  ['data:application/pdf;base64,0JDQsQ==', 'pdf', 'Гэрээ 2024', 'Гэрээ 2024.pdf', ['0JDQsQ==', { encoding: 'base64' }]],
  ['data:text/plain,%D0%90%20b', 'txt', 'note', 'note.txt', ['А b', { encoding: 'utf8' }]],
])(
  'content that came with the record opens in the viewer for its kind: %s',
  async (address, kind, title, name, written) => {
    expect(await openDocument(address, kind, title)).toBe(true)
    const [file] = jest.mocked(File.preview).mock.lastCall as unknown as [File]
    expect(file.name).toBe(name)
    expect(file.write).toHaveBeenCalledWith(...written)
    expect(shareAsync).not.toHaveBeenCalled()
  },
)

test('a long title in Cyrillic letters gives a name that a folder takes', async () => {
  expect(await openDocument('data:text/plain,a', 'txt', 'Гэрээ '.repeat(40))).toBe(true)
  const [{ name }] = jest.mocked(File.preview).mock.lastCall as unknown as [File]
  expect(name).toMatch(/^Гэрээ Гэрээ .*\.txt$/)
  expect(Buffer.from(name).length).toBeLessThan(256)
})

test('the address of a stored file is one that phones take, however the file is named', async () => {
  expect(await openDocument('http://[::1]:80/Үнэ [2], 5%25, 9%.pdf', 'pdf', 'Үнэ')).toBe(true)
  const [address] = jest.mocked(File.downloadFileAsync).mock.lastCall!
  expect(address).toBe('http://[::1]:80/%D2%AE%D0%BD%D1%8D%20%5B2%5D,%205%25,%209%25.pdf')
})

test('a document that somebody has stopped waiting for is not in the way when they open it again', async () => {
  const stored: string[] = []
  jest.mocked(File.downloadFileAsync).mockImplementation(async (_, { name }, { idempotent, signal } = {}) => {
    await new Promise((done) => setTimeout(done, 5))
    if (signal?.aborted || (stored.includes(name) && !idempotent)) throw new Error('Destination already exists')
    stored.push(name)
    return {} as File
  })
  const waiting = new AbortController()
  const first = openDocument('https://erp.mn/1.pdf', 'pdf', 'Гэрээ', async (read) => void (await read(waiting.signal)))
  waiting.abort()
  const second = openDocument('https://erp.mn/1.pdf', 'pdf', 'Гэрээ')
  expect([await first, await second, stored]).toEqual([undefined, true, ['Гэрээ.pdf']])
})
