import { File, Paths } from 'expo-file-system'
import { isAvailableAsync, shareAsync } from 'expo-sharing'

/** Names come from the server: only what a folder takes. */
const safeName = (title: string, extension: string) => {
  const name = title.replace(/[^\p{L}\p{N} ._-]/gu, '').trim() || 'Tolvarin'
  return name.toLowerCase().endsWith(`.${extension}`) ? name : `${name}.${extension}`
}

const view = (file: File, title: string) =>
  File.preview(file, { title }).then(
    () => true,
    () => false,
  )
/** What the phone cannot show, another app may. */
const share = async ({ uri }: File) => {
  if (!(await isAvailableAsync())) return false
  await shareAsync(uri)
  return true
}

/** Hands a document to the phone's viewer for its kind. False when that is not possible. */
export const openDocument = async (address: string, extension: string, title: string): Promise<boolean> => {
  try {
    const file = new File(Paths.cache, safeName(title, extension.replace(/\W/g, '')))
    if (file.exists) file.delete()
    if (address.startsWith('data:')) await file.write(await (await fetch(address)).bytes())
    else if (/^https?:/i.test(address)) await File.downloadFileAsync(address, file)
    else await new File(address).copy(file)
    return (await view(file, title)) || (await share(file))
  } catch {
    return false
  }
}
