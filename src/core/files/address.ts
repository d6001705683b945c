import { settings, url } from '../config'
import { loginUserInfo } from '../sessionUser'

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

/** Where the image server has a stored file. */
export const imageAddress = (path: string) => url.imageUrl + path

/**
 * Where a stored file can be had: from the file service, which asks for the session, or else from the image server.
 * The address holds the session id: it is for image and file views, never for a log or another app.
 */
export const storedFileAddress = (path: string): string => {
  if (!url.javaUrl) return imageAddress(path)
  const call = {
    sessionId: loginUserInfo?.sessionid || settings.sessionId,
    command: 'getPhysicalFile',
    parameters: { physicalPath: path },
  }
  // The characters that would end or change the query on the way, and the quotes: a browser's image views put the
  // address between such.
  return `${url.javaUrl}runGetFile?pJsonString=${JSON.stringify(call).replace(/["%#&+]/g, encodeURIComponent)}`
}
