import { openAsBlob } from 'node:fs'
import { join } from 'node:path'

/**
 * The bytes of a file that a record opens, or nothing where another place has them. A record can name others too, which
 * `withoutClosedFiles` leaves out.
 */
export async function openStoredFile(dataFolder: string, address: string) {
  const key = /\/uploads\/platform\/([0-9a-f]{64})(?:[?#]|$)/.exec(address)?.[1]
  try {
    return key && (await openAsBlob(join(dataFolder, 'files', key)))
  } catch {
    return undefined // it is gone
  }
}
