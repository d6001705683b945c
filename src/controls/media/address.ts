import { imageAddress } from '@/core/files'

/** Where a recording can be heard or seen: stored ones lie on the image server, new ones on the device. */
export const mediaAddress = (value: unknown) => {
  const path = String(value ?? '')
  return /^(https?|file|blob|data|content):/i.test(path) ? path : imageAddress(path)
}
