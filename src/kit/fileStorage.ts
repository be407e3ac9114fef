const table = 'records'
let opened: Promise<IDBDatabase> | undefined

const ended = <T>(asked: IDBRequest<T>) =>
  new Promise<T>((done, fail) => {
    asked.onsuccess = () => done(asked.result)
    asked.onerror = () => fail(asked.error)
  })

async function open() {
  const asked = indexedDB.open('files', 1)
  asked.onupgradeneeded = () => asked.result.createObjectStore(table)
  const database = await ended(asked)
  database.onclose = () => (opened = undefined) // an iPhone may end it while the app is in the background
  return database
}

/** After a failure the next call tries again. Otherwise a logout would leave the user's files here. */
const openOnce = () =>
  (opened ??= open().catch(error => {
    opened = undefined
    throw error
  }))

/** An iPhone's database may not answer for a while, and what waits for it must go on. */
const endOfPatience = () => new Promise<never>((_, fail) => setTimeout(fail, 1000))

async function use<T>(mode: IDBTransactionMode, action: (records: IDBObjectStore) => IDBRequest<T>) {
  const database = await Promise.race([openOnce(), endOfPatience()])
  return ended(action(database.transaction(table, mode).objectStore(table)))
}

/**
 * A storage for records that hold files (`Blob`), which are too large for `storage`. Its calls take effect in their
 * order, and reject where the phone can't store files.
 */
export const fileStorage = {
  set: (key: string, record: object) => use('readwrite', records => records.put(record, key)),
  remove: (key: string) => use('readwrite', records => records.delete(key)),
  getAll: (): Promise<unknown[]> => use('readonly', records => records.getAll()),
  clear: () => use('readwrite', records => records.clear()),
}
