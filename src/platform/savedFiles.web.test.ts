import { saveFile } from './savedFiles.web'

test('a server that never answers for a file keeps nobody waiting longer than the time for it', async () => {
  globalThis.fetch = (_, { signal } = {}) =>
    new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason)))
  await expect(saveFile('https://slow/logo.png', '', 20)).rejects.toThrow()
  Object.assign(globalThis, { Image: class {} })
  // The page may not read the file, and its picture does not come either.
  globalThis.fetch = () => Promise.reject(new Error('forbidden'))
  await expect(saveFile('https://slow/logo.png', '', 20)).rejects.toThrow()
})
