// A browser that forbids storage, or has no room left, still runs the app; it then forgets with the page.
const memory = new Map<string, string>()

export const getItem = async (key: string): Promise<string | null> => {
  try {
    return memory.get(key) ?? localStorage.getItem(key)
  } catch {
    return null
  }
}

export const setItem = async (key: string, value: string): Promise<void> => {
  try {
    localStorage.setItem(key, value)
    memory.delete(key)
  } catch {
    memory.set(key, value)
  }
}

export const removeItem = async (key: string): Promise<void> => {
  memory.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {}
}
