import store from 'expo-sqlite/kv-store'

// The device's own key-value store: a handful of short texts that outlive everything but the app itself.
export const getItem = (key: string): Promise<string | null> => store.getItemAsync(key)
export const setItem = (key: string, value: string): Promise<void> => store.setItemAsync(key, value)
export const removeItem = async (key: string): Promise<void> => {
  await store.removeItemAsync(key)
}
