import { clearLocalStorage } from '@/core/storage'
import { areCredentialsKept, dropCredentials } from '@/platform/credentials'
import { lastUser } from './lastUser'

/**
 * Whether finger or face can sign in. An iPhone's safe outlives the app: what lies there when nobody has signed in yet may be
 * somebody else's, and for another company.
 */
export const isFingerPrintKept = async (): Promise<boolean> => !!lastUser() && (await areCredentialsKept())

/** To be called before anybody signs in, who would find it there. */
export const forgetFormerApp = async (): Promise<void> => {
  if (!lastUser()) await dropCredentials()
}

/** Ends the sign-in by finger or face on this device. */
export const forgetFingerPrint = async (): Promise<void> => {
  clearLocalStorage('loginFingerPrint')
  await dropCredentials()
}
