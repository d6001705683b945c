import { getFileContentAsBase64, getImageUrl, getMenuImageUrl, isPicked, withoutSession } from '@/core/files'
import { deepCopy } from '@/core/values'

/** In a browser the app's own pictures are records, the same for everybody. */
const forScripts = <Source>(source: Source) => (typeof source === 'string' ? withoutSession(source) : deepCopy(source))

/** Of the device's files, scripts read those that the user has picked; of the server's, they know where they are. */
export const fileFunctions = {
  getFileContentAsBase64: (...[path, read]: Parameters<typeof getFileContentAsBase64>) =>
    isPicked(path) ? getFileContentAsBase64(path, read) : undefined,
  getImageUrl: (...given: Parameters<typeof getImageUrl>) => forScripts(getImageUrl(...given)),
  getMenuImageUrl: (...given: Parameters<typeof getMenuImageUrl>) => forScripts(getMenuImageUrl(...given)),
}
