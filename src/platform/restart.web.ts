import { cacheWritten } from './cacheStore'

export const restart = async (): Promise<void> => {
  await cacheWritten()
  location.reload()
}
