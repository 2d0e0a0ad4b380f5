import { resolve } from 'node:path'
import { Readable } from 'node:stream'
import type { Changing } from '#server/core/feature.ts'
import { storeFile } from '#server/core/files/files.ts'
import { openStoredFile } from '#server/core/files/openStoredFile.ts'
import { receiveFile } from '#server/core/files/receiveFile.ts'
import type { Settings } from '#server/core/settings.ts'

/** Makes one file of several that records name, in this order. It belongs to the account until a record names it. */
export async function joinFiles(
  { DATA_DIR, MAX_RECORDING_MB }: Pick<Settings, 'DATA_DIR' | 'MAX_RECORDING_MB'>,
  addresses: string[],
  { account, name, type }: { account: string; name: string; type: string },
) {
  async function* bytes() {
    for (const address of addresses) {
      const part = await openStoredFile(DATA_DIR, address)
      if (!part) throw new Error(`A part of ${name} is gone.`)
      yield* part.stream()
    }
  }
  const received = await receiveFile(resolve(DATA_DIR, 'files'), Readable.from(bytes()), type, MAX_RECORDING_MB)
  return {
    size: received.size,
    file_url: `/api/uploads/platform/${received.key}`,
    store: (c: Pick<Changing, 'queries'>) => storeFile(c.queries, { ...received, account, name, isOpen: false }),
  }
}
