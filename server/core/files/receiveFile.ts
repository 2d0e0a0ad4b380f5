import { createHash, randomBytes } from 'node:crypto'
import { open, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { wrongInput } from '#server/core/errors.ts'
import { diskFull, fileTooLarge } from '#server/core/files/errors.ts'
import { typeOf } from '#server/core/files/fileType.ts'
import { isCheckDue, requireSpace } from '#server/core/files/room.ts'

const megabyte = 2 ** 20

export const newKey = () => randomBytes(32).toString('hex')

/** Writes a file that arrives into the folder, piece by piece. If it does not arrive whole, nothing of it stays. */
export async function receiveFile(
  folder: string,
  sent: AsyncIterable<Buffer>,
  saidType: string,
  mostMegabytes: number,
) {
  const key = newKey()
  const path = join(folder, key)
  const hash = createHash('sha256')
  let start = Buffer.alloc(0)
  let size = 0
  let problem: unknown
  const note = (error: unknown) => {
    problem ??= (error as { code?: string }).code === 'ENOSPC' ? diskFull() : error
  }
  const file = await open(path, 'wx').catch(note)
  try {
    // To its end, whatever is wrong: browsers do not hear an answer while they are still sending.
    for await (const piece of sent) {
      if (start.length < 4096) start = Buffer.concat([start, piece.subarray(0, 4096)])
      hash.update(piece)
      size += piece.length
      if (size > mostMegabytes * megabyte) note(fileTooLarge(mostMegabytes))
      if (!problem) await file!.appendFile(piece).catch(note)
      if (!problem && isCheckDue(size, piece.length)) await requireSpace(folder, 0).catch(note)
    }
    if (!problem) await file!.sync()
  } catch (error) {
    // Without a code: the form around the file ends too early.
    const isInterrupted = [undefined, 'ECONNRESET', 'ECONNECTION', 'ERR_STREAM_PREMATURE_CLOSE'].includes(
      (error as { code?: string }).code,
    )
    note(isInterrupted ? wrongInput('The file has not arrived whole.') : error)
  }
  await file?.close().catch(note)
  if (problem) {
    await rm(path, { force: true })
    throw problem
  }
  return { key, size, sha256: hash.digest('hex'), type: typeOf(start, saidType) }
}
