import { randomUUID } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import { day } from './company/made.ts'
import { picture } from './pictures/drawings.ts'
import type { Store } from './records/store.ts'

/** Recordings and documents that the sample records name. */
const recording = (path: string) => {
  const [, name] = /^storage\/uploads\/samples\/([\w-]+\.\w+)$/.exec(path) ?? []
  const file = name && join(import.meta.dirname, 'recordings', name)
  return file && existsSync(file) ? readFileSync(file) : undefined
}

/** Uploaded files lie beside the records, so that they too are there after a restart. */
export const openFiles = (store: Store) => {
  store.run('CREATE TABLE IF NOT EXISTS "#file" (path TEXT PRIMARY KEY, content BLOB)')
  return {
    keep(name: string, content: Uint8Array) {
      const path = `storage/uploads/${day().slice(0, 7)}/${randomUUID()}${extname(name).toLowerCase()}`
      store.run('INSERT INTO "#file" VALUES (?, ?)', path, content)
      return path
    },
    read(path: string): Uint8Array | undefined {
      const [file] = store.all('SELECT content FROM "#file" WHERE path = ?', path)
      return (file?.content as unknown as Uint8Array) ?? recording(path) ?? picture(path)
    },
  }
}
export type Files = ReturnType<typeof openFiles>
