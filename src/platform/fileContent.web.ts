import type { FileContent } from './fileContent'

/** Browsers have longer texts than phones, but no endless ones. */
export const largestContent = 200_000_000

/** A page knows local files by addresses that it was given for them. */
export const readFileContent = async (path: string): Promise<FileContent> => {
  const blob = await (await fetch(path)).blob()
  const base64 = await new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result).replace(/^[^,]*,/, ''))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
  return { base64, size: blob.size, mime: blob.type }
}
