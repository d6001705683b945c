import { File, Paths } from 'expo-file-system'
import { isAvailableAsync, shareAsync } from 'expo-sharing'
import { inOwnWindow } from './windows'

/** A file's name has at most 255 bytes: three for a letter, and some for its kind. */
const longest = 80

/** Names come from the server: only what a folder takes. */
const safeName = (title: string, extension: string) => {
  const letters = title.replace(/[^\p{L}\p{N} ._-]/gu, '').trim()
  const name = letters.slice(0, longest).trim() || 'Tolvarin'
  return name.toLowerCase().endsWith(`.${extension}`) ? name : `${name}.${extension}`
}

/** Android reads the kind of a file off its name only where that has nothing but Latin letters. */
const typeOf = (extension: string) => new File(Paths.cache, `file.${extension}`).type || undefined

const view = (file: File, title: string, mimeType?: string) =>
  inOwnWindow(() => File.preview(file, { title, mimeType })).then(
    () => true,
    () => false,
  )
/** What the phone cannot show, another app may. */
const share = async ({ uri }: File) => {
  if (!(await isAvailableAsync())) return false
  await inOwnWindow(() => shareAsync(uri))
  return true
}

/** What stands in a "data:" address: phones cannot fetch it. */
const writeContent = async (file: File, address: string) => {
  const comma = address.indexOf(',')
  const content = decodeURIComponent(address.slice(comma + 1))
  await file.write(content, { encoding: /;base64$/i.test(address.slice(0, comma)) ? 'base64' : 'utf8' })
}

/** Hands a document to the phone's viewer for its kind. False when that is not possible. */
export const openDocument = async (address: string, extension: string, title: string): Promise<boolean> => {
  try {
    const kind = extension.replace(/\W/g, '')
    const file = new File(Paths.cache, safeName(title, kind))
    if (file.exists) file.delete()
    if (address.startsWith('data:')) await writeContent(file, address)
    else if (/^https?:/i.test(address)) await File.downloadFileAsync(address, file)
    else await new File(address).copy(file)
    return (await view(file, title, typeOf(kind))) || (await share(file))
  } catch {
    return false
  }
}
