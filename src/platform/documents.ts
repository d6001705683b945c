import { File, Paths } from 'expo-file-system'
import { isAvailableAsync, shareAsync } from 'expo-sharing'
import { download } from './download'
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

/** Into a file of the phone's own; nothing when that fails. */
const bring = async (address: string, kind: string, title: string, signal?: AbortSignal): Promise<File | undefined> => {
  try {
    const file = new File(Paths.cache, safeName(title, kind))
    if (file.exists) file.delete()
    if (address.startsWith('data:')) await writeContent(file, address)
    else if (/^https?:/i.test(address)) await download(address, file, signal)
    else await new File(address).copy(file)
    return file
  } catch {
    return undefined
  }
}

/** Tells the user that something is on its way. Gives nothing when he has had enough of waiting. */
type Wait = <Result>(read: (signal?: AbortSignal) => Promise<Result>) => Promise<{ result: Result } | undefined>

/** Hands a document to the phone's viewer for its kind. False when that is not possible, nothing when nobody waits any more. */
export const openDocument = async (
  address: string,
  extension: string,
  title: string,
  wait?: Wait,
): Promise<boolean | undefined> => {
  const kind = extension.replace(/\W/g, '')
  const read = (signal?: AbortSignal) => bring(address, kind, title, signal)
  const brought = wait ? await wait(read) : { result: await read() }
  if (!brought) return undefined
  const file = brought.result
  if (!file) return false
  return (await view(file, title, typeOf(kind))) || share(file).catch(() => false)
}
