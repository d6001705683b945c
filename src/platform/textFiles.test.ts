import { readFileContent } from './fileContent'
import type * as textFiles from './textFiles'

/** As on a phone: a file that was not made cannot be written or read. */
const mockFiles = new Map<string, string>()
jest.mock('expo-file-system', () => {
  class File {
    uri: string
    constructor(folder: string, name = '') {
      this.uri = folder + name
    }
    private known() {
      if (!mockFiles.has(this.uri)) throw new Error(`No file ${this.uri}`)
      return mockFiles.get(this.uri)!
    }
    get exists() {
      return mockFiles.has(this.uri)
    }
    get size() {
      return this.known().length
    }
    type = null
    create = () => void mockFiles.set(this.uri, '')
    delete = () => {
      this.known()
      mockFiles.delete(this.uri)
    }
    text = async () => this.known()
    base64 = async () => btoa(this.known())
    write = async (text: string) => {
      this.known()
      mockFiles.set(this.uri, text)
    }
  }
  return { File, Paths: { document: 'file:///documents/' } }
})
const { deleteTextFile, readTextFile, writeTextFile } = jest.requireActual<typeof textFiles>('./textFiles')

test('texts are kept as files, also where there was none before', async () => {
  expect(await readTextFile('a.json')).toBeNull()
  await deleteTextFile('a.json')
  await writeTextFile('a.json', 'one')
  await writeTextFile('a.json', 'two')
  expect(await readTextFile('a.json')).toBe('two')
  // Cameras give paths, pickers addresses.
  const content = { base64: btoa('two'), size: 3, mime: '' }
  expect(await readFileContent('/documents/a.json')).toEqual(content)
  expect(await readFileContent('file:///documents/a.json')).toEqual(content)
  await deleteTextFile('a.json')
  await expect(readFileContent('/documents/a.json')).rejects.toThrow()
})
