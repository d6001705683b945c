// A page is reached by the push channel while it is open, and not otherwise.
export const askPushPermission = async (): Promise<boolean> => false
export const pushToken = async (): Promise<string | undefined> => undefined
