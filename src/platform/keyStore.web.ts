// A browser that forbids storage still runs the app; it then forgets with the page.
const memory = new Map<string, string>()

export const getItem = async (key: string): Promise<string | null> => {
  try {
    return localStorage.getItem(key) ?? memory.get(key) ?? null
  } catch {
    return memory.get(key) ?? null
  }
}

export const setItem = async (key: string, value: string): Promise<void> => {
  try {
    localStorage.setItem(key, value)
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
