import { File } from 'expo-file-system'
import { savedFile, saveFile } from './savedFiles'

jest.mock('expo-file-system', () => {
  class File {
    uri: string
    constructor(folder: string, name: string) {
      this.uri = folder + name
    }
    static downloadFileAsync = jest.fn(async (_address: string, file: File) => file)
  }
  return { File, Paths: { document: 'file:///now/' } }
})

test('a saved file is found after an update has moved its folder', async () => {
  expect(await saveFile('https://erp/logo.png', 'logo.png', 1000)).toBe('file:///now/logo.png')
  expect(savedFile('file:///before/logo.png')).toBe('file:///now/logo.png')
  expect(savedFile('https://erp/logo.png')).toBe('https://erp/logo.png')
})

test('a download that takes too long is given up', async () => {
  const endless = (_address: unknown, _file: unknown, options: { signal: AbortSignal }) =>
    new Promise((_, reject) => options.signal.addEventListener('abort', () => reject(new Error('Given up'))))
  jest.mocked(File.downloadFileAsync).mockImplementation(endless as never)
  await expect(saveFile('https://erp/film.mov', 'film.mov', 10)).rejects.toThrow('Given up')
})
