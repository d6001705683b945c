// The browser's database, with the two tables that the app keeps there.
export type Table = 'cache' | 'files'

const ended = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** Some browsers never answer, now and then. The app starts without its cache then, and does not wait another time. */
const patience = 5000
const silent = new Error('The database does not open')
const tooLate = () => new Promise<never>((_, reject) => setTimeout(reject, patience, silent))

let opening: Promise<IDBDatabase> | undefined

const connect = async () => {
  const request = indexedDB.open('erp-client', 1)
  request.onupgradeneeded = () => {
    for (const table of ['cache', 'files'] satisfies Table[]) request.result.createObjectStore(table)
  }
  const database = await Promise.race([ended(request), tooLate()])
  database.onclose = forget
  return database
}

/** Browsers close a database by themselves, when its data are cleared for one: the next use opens it anew. */
const forget = () => {
  opening = undefined
}

const open = () => {
  if (!opening) {
    opening = connect()
    opening.catch((error) => error !== silent && forget())
  }
  return opening
}

export const readAll = async <Value = string>(table: Table): Promise<[string, Value][]> => {
  const rows = (await open()).transaction(table).objectStore(table)
  const [keys, values] = await Promise.all([ended(rows.getAllKeys()), ended(rows.getAll())])
  return keys.map((key, index) => [String(key), values[index]])
}

export const readOne = async (table: Table, key: string): Promise<string | undefined> =>
  ended((await open()).transaction(table).objectStore(table).get(key))

/** Writes several values at once; null deletes the entry. */
export const write = async (table: Table, changes: Iterable<[string, unknown]>) => {
  const transaction = (await open()).transaction(table, 'readwrite')
  const rows = transaction.objectStore(table)
  for (const [key, value] of changes) {
    if (value === null) rows.delete(key)
    else rows.put(value, key)
  }
  await new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve()
    transaction.onerror = transaction.onabort = () => reject(transaction.error)
  })
}
