import { openAsBlob } from 'node:fs'
import { join } from 'node:path'

/** Where a file lies that an address of ours names. */
export function pathOfFile(dataFolder: string, address: string) {
  const key = /\/uploads\/platform\/([0-9a-f]{64})(?:[?#]|$)/.exec(address)?.[1]
  return key && join(dataFolder, 'files', key)
}

/**
 * The bytes of a file that a record opens, or nothing where another place has them. A record can name others too, which
 * `withoutClosedFiles` leaves out.
 */
export async function openStoredFile(dataFolder: string, address: string) {
  const path = pathOfFile(dataFolder, address)
  try {
    return path && (await openAsBlob(path))
  } catch {
    return undefined // it is gone
  }
}
