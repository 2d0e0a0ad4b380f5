import { createHash, randomBytes } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { Refusal, wrongInput } from '#server/core/errors.ts'
import { typeOf } from '#server/core/files/fileType.ts'

const megabyte = 2 ** 20

/** Writes a file that arrives into the folder, piece by piece. If it does not arrive whole, nothing of it stays. */
export async function receiveFile(folder: string, sent: Readable, saidType: string, mostMegabytes: number) {
  const key = randomBytes(32).toString('hex')
  const path = join(folder, key)
  const hash = createHash('sha256')
  let start = Buffer.alloc(0)
  let size = 0
  try {
    await pipeline(
      sent,
      async function* (pieces: AsyncIterable<Buffer>) {
        for await (const piece of pieces) {
          if (start.length < 4096) start = Buffer.concat([start, piece.subarray(0, 4096)])
          hash.update(piece)
          size += piece.length
          if (size <= mostMegabytes * megabyte) yield piece
        }
        // Only now, since browsers do not hear a refusal while they are still sending.
        if (size > mostMegabytes * megabyte)
          throw new Refusal(400, 'FILE_TOO_LARGE', `A file can have up to ${mostMegabytes} MB.`)
      },
      createWriteStream(path, { flush: true }),
    )
  } catch (error) {
    await rm(path, { force: true })
    // Without a code: the form around the file ends too early.
    const isInterrupted = [undefined, 'ECONNRESET', 'ERR_STREAM_PREMATURE_CLOSE'].includes(
      (error as { code?: string }).code,
    )
    throw isInterrupted ? wrongInput('The file has not arrived whole.') : error
  }
  return { key, size, sha256: hash.digest('hex'), type: typeOf(start, saidType) }
}
