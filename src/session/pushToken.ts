import { formatDate } from '@/core/dates'
import { globValue } from '@/core/globValue'
import type { LoginUserInfo } from '@/core/sessionUser'
import type { Dict } from '@/core/types'
import { askPushPermission, pushToken } from '@/platform/push'
import { getProcessValue } from './commands'

/** Tells the server where to send this user's notices. */
export const registerPushToken = async (user: LoginUserInfo): Promise<void> => {
  const googleKey = await pushToken()
  if (!googleKey) return
  globValue.firebaseToken = googleKey
  await getProcessValue('system_user_mobile_002', { id: user.id, googleKey, ignorePermission: '1' })
}

/** Nobody waits for it, and without notices the app works all the same. */
export const requestPushPermission = async (user: LoginUserInfo): Promise<void> => {
  try {
    if (await askPushPermission()) await registerPushToken(user)
  } catch (error) {
    console.log('The server cannot send notices to this device:', (error as Error).message)
  }
}

/** Marks an opened notice as read. */
export const senNoticationReadRequest = async (message?: Dict, user?: LoginUserInfo | null): Promise<void> => {
  if (!message) return
  const parameters = {
    id: message.data?.notUserId,
    notificationId: message.data?.notId,
    userId: user?.userkeys?.[0]?.id ?? null,
    readDate: formatDate(new Date()),
    ignorePermission: '1',
  }
  await getProcessValue('readNtfNotification_002', parameters, 'dev')
}
