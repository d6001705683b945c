import type { PushMessage } from './push'

// No service reaches a page from outside: notices come over the push channel while it is open.
export const askPushPermission = async (): Promise<boolean> => false
export const pushToken = async (): Promise<string | undefined> => undefined
export const onNoticePressed = (_handler: (message: PushMessage) => void) => {}
