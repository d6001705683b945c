import { clearLocalStorage } from '@/core/storage'
import { dropCredentials } from '@/platform/credentials'

/** Ends the sign-in by finger or face on this device. */
export const forgetFingerPrint = async (): Promise<void> => {
  clearLocalStorage('loginFingerPrint')
  await dropCredentials()
}
