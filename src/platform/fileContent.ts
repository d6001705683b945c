import { File } from 'expo-file-system'

export interface FileContent {
  base64: string
  size: number
  mime: string
}

/** Bytes of a file whose content a phone can hold: on its way to the server it does so about ten times over. */
export const largestContent = 30_000_000

/** Reads a local file whole. Fails when there is none. */
export const readFileContent = async (path: string): Promise<FileContent> => {
  const file = new File(path.startsWith('/') ? `file://${path}` : path)
  return { base64: await file.base64(), size: file.size ?? 0, mime: file.type ?? '' }
}
