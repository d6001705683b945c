import { readAll, write } from './database.web'

// A page can only read its database asynchronously. So all of it is in memory, and what changes is written behind.
const copy = new Map<string, string>()
let changes = new Map<string, string | null>()
let writing: Promise<void> = Promise.resolve()

/** To be awaited before the first read. */
export const openCache = async () => {
  if (copy.size) return
  for (const [key, text] of await readAll('cache').catch(() => [])) copy.set(key, text)
}

const change = (key: string, text: string | null) => {
  if (!changes.size) {
    writing = writing.then(async () => {
      const batch = changes
      changes = new Map()
      // A full or forbidden database costs speed at the next start, no more.
      await write('cache', batch).catch(() => {})
    })
  }
  changes.set(key, text)
}

export const readCache = (key: string): string | null => copy.get(key) ?? null

export const writeCache = (key: string, text: string) => {
  copy.set(key, text)
  change(key, text)
}

export const removeFromCache = (key: string) => {
  if (copy.delete(key)) change(key, null)
}

export const cacheKeys = (): string[] => [...copy.keys()]

export const cacheWritten = () => writing
