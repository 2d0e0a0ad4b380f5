import { SAVED_FILES_DATABASE } from '#client/core/files/attachmentStore.ts'

/** Where a copy of a file is, which the person has saved or sent. */
export type SavedFileRecord =
  | { blob: Blob }
  /** Some browsers keep no blobs. */
  | { bytes: ArrayBuffer; type: string }
  /** On the disk, as long as it is still as it was. */
  | { handle: FileSystemFileHandle; size: number; modified: number; original?: true }
  /** A desktop's application keeps it under its id. */
  | { mac: true; original?: true }
  | { windows: true; original?: true }
  /** A phone does, or has only put it somewhere. */
  | { native: true }
  | { legacyNative: true }

let opened: Promise<IDBDatabase> | undefined

const done = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error!)
  })

async function open() {
  const request = indexedDB.open(SAVED_FILES_DATABASE, 1)
  request.onupgradeneeded = () => request.result.createObjectStore('files')
  const database = await done(request)
  const forget = () => (opened = undefined)
  database.onclose = forget
  database.onversionchange = () => {
    forget()
    database.close() // or whoever signs out could not delete it
  }
  return database
}

async function files(mode: IDBTransactionMode) {
  opened ??= open()
  opened.catch(() => (opened = undefined)) // the next one tries again
  const database = await opened
  return database.transaction('files', mode).objectStore('files')
}

export const readSavedRecord = async (key: string): Promise<SavedFileRecord | undefined> =>
  done((await files('readonly')).get(key))

export async function writeSavedRecord(key: string, record: SavedFileRecord) {
  await done((await files('readwrite')).put(record, key))
}

let keepsBlobs = true

/** Keeps a whole file in the browser. */
export async function keepContent(key: string, content: Blob) {
  try {
    if (keepsBlobs) return await writeSavedRecord(key, { blob: content })
  } catch (error) {
    if (!['UnknownError', 'DataCloneError'].includes((error as Error).name)) throw error
    keepsBlobs = false
  }
  await writeSavedRecord(key, { bytes: await content.arrayBuffer(), type: content.type })
}

/** What stands in a record itself. */
export const contentOf = (record: SavedFileRecord | undefined) =>
  record && 'blob' in record
    ? record.blob
    : record && 'bytes' in record
      ? new Blob([record.bytes], { type: record.type })
      : undefined
