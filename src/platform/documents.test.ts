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
