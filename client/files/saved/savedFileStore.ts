import { openStore } from '#client/core/device/openStore.ts'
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

export const { get: readSavedRecord, put: writeSavedRecord } = openStore<SavedFileRecord>(SAVED_FILES_DATABASE, 'files')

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
