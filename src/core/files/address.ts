import { settings, url } from '../config'
import { loginUserInfo } from '../sessionUser'
import type { Dict } from '../types'

const pictureKinds = 'tiff,jpg,png,gif,jpeg,bmp,pjpeg'
const documentKinds = 'mp3,mp4,pdf,pptx,ppt,xlsx,xls,docx,doc'

export const isPictureKind = (extension: string) => pictureKinds.includes(extension)

/** Whether files of an extension can be shown; a part of one counts too. */
export const isMimetypeFile = (extension: string) => isPictureKind(extension) || documentKinds.includes(extension)

/** Whether a text holds something like "host.name" or "file.ext". */
export const isUrlPath = (text: unknown): boolean =>
  typeof text === 'string' && /[-\w@:%.+~#=]{2}\.[a-z]{2,6}\b/.test(text)

const address = /^(?:https?:\/\/)?([a-z\d.-]+)(?::\d+)?(?:\/[-a-z\d%_.~+]*)*(?:\?[;&a-z\d%_.~+=-]*)?(?:#[-a-z\d_]*)?$/i

/** Whether the whole text is a web address. */
export const isFullUrl = (text: unknown): boolean => {
  const host = address.exec(String(text ?? ''))?.[1]
  if (!host) return false
  if (/^\d{1,3}(?:\.\d{1,3}){3}$/.test(host)) return true
  const names = host.split('.')
  return (
    names.length > 1 &&
    /^[a-z]{2,}$/i.test(names.at(-1)!) &&
    names.every((name) => /^[a-z\d](?:.*[a-z\d])?$/i.test(name))
  )
}

/** Signs of a file's name that would end or break an address; "%20" belongs to one that is written as an address. */
const broken = /#|%(?![\da-f]{2})/gi

/** Where the image server has a stored file. */
export const imageAddress = (path: string) => url.imageUrl + String(path).replace(broken, encodeURIComponent)

const service = () => `${url.javaUrl}runGetFile?pJsonString=`

const serviceAddress = (physicalPath: unknown, sessionId?: string) => {
  const call = { sessionId, command: 'getPhysicalFile', parameters: { physicalPath } }
  // The characters that would end or change the query on the way, and the quotes: a browser's image views put the
  // address between such.
  return service() + JSON.stringify(call).replace(/["%#&+]/g, encodeURIComponent)
}

/**
 * Where a stored file can be had: from the file service, which asks for the session, or else from the image server.
 * The address holds the session id: it is for image and file views, never for a log, a script or another app.
 */
export const storedFileAddress = (path: string): string =>
  url.javaUrl ? serviceAddress(path, loginUserInfo?.sessionid || settings.sessionId) : imageAddress(path)

/** What the file service is asked for with this address. */
const callIn = (address: string): Dict | undefined => {
  if (!url.javaUrl || !address.startsWith(service())) return undefined
  try {
    const call = JSON.parse(decodeURIComponent(address.slice(service().length)))
    return call?.parameters ? call : undefined
  } catch {}
}

/** The path of the stored file that an address of the service stands for; any other address is its own. */
export const pathBehind = (address: string): string => String(callIn(address)?.parameters.physicalPath ?? address)

/** The same address for scripts, which must not see the session id: with it, anybody could act as the user. */
export const withoutSession = (address: string): string => {
  const call = callIn(address)
  return call ? serviceAddress(call.parameters.physicalPath) : address
}

/** What an image view needs for an address that a script has put into a record. */
export const withSession = (address: string): string => {
  const call = callIn(address)
  return call && !call.sessionId ? storedFileAddress(call.parameters.physicalPath) : address
}
