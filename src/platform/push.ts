import {
  addNotificationResponseReceivedListener,
  clearLastNotificationResponse,
  getDevicePushTokenAsync,
  getLastNotificationResponse,
  IosAuthorizationStatus,
  type NotificationResponse,
  requestPermissionsAsync,
} from 'expo-notifications'

/** What the server sends with a notice. */
export interface PushMessage {
  data?: { notId?: string; notUserId?: string; id?: string; fullMessage?: string }
}

/** Asks the user; a provisional permission counts. */
export const askPushPermission = async (): Promise<boolean> => {
  const { granted, ios } = await requestPermissionsAsync()
  return granted || ios?.status === IosAuthorizationStatus.PROVISIONAL
}

/** The address at which the push service reaches this device. */
export const pushToken = async (): Promise<string | undefined> => (await getDevicePushTokenAsync()).data

/** What the app itself has posted carries no such data. */
const messageOf = ({ notification }: NotificationResponse): PushMessage | undefined => {
  const { trigger, content } = notification.request
  const isRemote = !!trigger && 'type' in trigger && trigger.type === 'push'
  if (!isRemote) return undefined
  const sent = 'remoteMessage' in trigger ? trigger.remoteMessage?.data : 'payload' in trigger && trigger.payload
  return { data: { ...content.data, ...(sent as object) } }
}

/** Tells of each notice that the user presses, once, also of the one that has started the app. */
export const onNoticePressed = (handler: (message: PushMessage) => void) => {
  const pressed = new Set<string>()
  const take = (response: NotificationResponse) => {
    const { identifier } = response.notification.request
    if (pressed.has(identifier)) return
    pressed.add(identifier)
    clearLastNotificationResponse()
    const message = messageOf(response)
    if (message) handler(message)
  }
  addNotificationResponseReceivedListener(take)
  const last = getLastNotificationResponse()
  if (last) take(last)
}
