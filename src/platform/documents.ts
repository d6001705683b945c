import { File, Paths } from 'expo-file-system'
import { isAvailableAsync, shareAsync } from 'expo-sharing'

/** Names come from the server: only what a folder takes. */
const safeName = (title: string, extension: string) => {
  const name = title.replace(/[^\p{L}\p{N} ._-]/gu, '').trim() || 'Tolvarin'
  return name.toLowerCase().endsWith(`.${extension}`) ? name : `${name}.${extension}`
}

/** Hands a document to the phone's viewer for its kind. False when that is not possible. */
export const openDocument = async (address: string, extension: string, title: string): Promise<boolean> => {
  try {
    const file = new File(Paths.cache, safeName(title, extension.replace(/\W/g, '')))
    if (file.exists) file.delete()
    if (address.startsWith('data:')) file.write(await (await fetch(address)).bytes())
    else if (/^https?:/i.test(address)) await File.downloadFileAsync(address, file)
    else new File(address).copy(file)
    if (!(await isAvailableAsync())) return false
    await shareAsync(file.uri)
    return true
  } catch {
    return false
  }
}
