import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { gunzip } from 'node:zlib'
import { Refusal } from '#server/core/errors.ts'

const unpack = promisify(gunzip)

/** The text of a stored file that was packed with gzip. A small file can hold a huge one, so there is a limit. */
export async function readPackedText({ DATA_DIR }: { DATA_DIR: string }, key: string, mostMegabytes: number) {
  const packed = await readFile(join(DATA_DIR, 'files', key))
  const text = await unpack(packed, { maxOutputLength: mostMegabytes * 2 ** 20 }).catch((error: { code?: string }) => {
    if (error.code === 'ERR_BUFFER_TOO_LARGE')
      throw new Refusal(400, 'FILE_TOO_LARGE', `A file can have up to ${mostMegabytes} MB.`)
    throw new Refusal(400, 'FILE_BROKEN', 'This file cannot be read.')
  })
  return text.toString()
}
