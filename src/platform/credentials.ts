import { deleteItemAsync, getItemAsync, setItemAsync, WHEN_UNLOCKED_THIS_DEVICE_ONLY } from 'expo-secure-store'

/** The name and password that finger or face stand for; the device's own safe keeps them. */
export interface KeptCredentials {
  username: string
  password: string
}

const key = 'signIn'

export const keepCredentials = (credentials: KeptCredentials): Promise<void> =>
  setItemAsync(key, JSON.stringify(credentials), { keychainAccessible: WHEN_UNLOCKED_THIS_DEVICE_ONLY })

export const keptCredentials = async (): Promise<KeptCredentials | undefined> => {
  const text = await getItemAsync(key)
  return text ? JSON.parse(text) : undefined
}

export const dropCredentials = (): Promise<void> => deleteItemAsync(key)
