import { readAll, write } from './database.web'

// A page can only read its database asynchronously. So all of it is in memory, and what changes is written behind.
const copy = new Map<string, string>()
/** The database gives its entries by the alphabet: each says itself after how many others it came. Older ones don't. */
type Kept = string | { text: string; turn: number }
let turn = 0
let changes = new Map<string, Kept | null>()
let writing: Promise<void> = Promise.resolve()

/** To be awaited before the first read. */
export const openCache = async () => {
  if (copy.size) return
  const kept = (await readAll<Kept>('cache').catch(() => [])).map(([key, value]) =>
    typeof value === 'string' ? { key, text: value, turn: 0 } : { key, ...value },
  )
  for (const entry of kept.sort((one, other) => one.turn - other.turn)) {
    copy.set(entry.key, entry.text)
    turn = entry.turn
  }
}

const change = (key: string, value: Kept | null) => {
  if (!changes.size) {
    writing = writing.then(async () => {
      const batch = changes
      changes = new Map()
      // A full or forbidden database costs speed at the next start, no more.
      await write('cache', batch).catch(() => {})
    })
  }
  changes.set(key, value)
}

export const readCache = (key: string): string | null => copy.get(key) ?? null

export const writeCache = (key: string, text: string) => {
  // What is written anew is young again.
  copy.delete(key)
  copy.set(key, text)
  change(key, { text, turn: ++turn })
}

export const removeFromCache = (key: string) => {
  if (copy.delete(key)) change(key, null)
}

export const cacheKeys = (): string[] => [...copy.keys()]
export const keysByAge = cacheKeys

export const cacheWritten = () => writing
