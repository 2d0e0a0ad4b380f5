import { createHash } from 'node:crypto'
import { constants, createReadStream } from 'node:fs'
import { open, rename, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import type { NewUpload, UploadPurpose } from '#common/files/uploads.ts'
import type { Queries } from '#server/core/database/database.ts'
import { wrongInput } from '#server/core/errors.ts'
import { diskFull, fileTooLarge } from '#server/core/files/errors.ts'
import { typeOf } from '#server/core/files/fileType.ts'
import { indexFilm } from '#server/core/files/indexFilm.worker.ts'
import { isCheckDue, requireSpace } from '#server/core/files/room.ts'
import { report } from '#server/core/report.ts'

/** Under an id that the device has chosen: whichever of its tabs sends on, it is the same file. */
interface Name {
  account: string
  id: string
}

/** A file of which parts are here. */
export interface PartialFile extends Name {
  key: string
  purpose: UploadPurpose
  name: string
  type: string
  /** Nobody knows yet how long a recording will be. */
  size: number | null
  /** So many bytes are here, from its beginning on. */
  received: number
  /** It has become a file, which never changes. */
  isStored: boolean
}

const columns = `account, id, key, purpose, name, type, size::float8, received::float8,
  exists (select from file where key = upload.key) "isStored"`

export async function findPartialFile({ query }: Queries, { account, id }: Name) {
  const sql = `select ${columns} from upload where account = $1 and id = $2`
  return (await query<PartialFile>(sql, [account, id]))[0]
}

/** Answers what is here already, if another tab was faster. */
export async function beginPartialFile(
  queries: Queries,
  key: string,
  { account, id, purpose, name, type, size = null }: NewUpload & Name,
) {
  await queries.query(
    `insert into upload (account, id, key, purpose, name, type, size) values ($1, $2, $3, $4, $5, $6, $7)
    on conflict do nothing`,
    [account, id, key, purpose, name, type, size],
  )
  const partial = (await findPartialFile(queries, { account, id }))!
  if (partial.size !== size) throw wrongInput('This is another file.')
  return partial
}

/** What has been described is whole: what still arrives changes nothing in it. */
const complete = new Map<string, true>()

/**
 * Adds what arrives from this byte on. What comes twice, or from two tabs at once, is written to where it stands already; and of
 * what breaks off stays what has arrived. Answers what is here then.
 */
export async function addToPartialFile(
  { query }: Queries,
  folder: string,
  { account, id, key, received, size }: PartialFile,
  { offset, sent, mostMegabytes }: { offset: number; sent: AsyncIterable<Buffer>; mostMegabytes: number },
) {
  const most = size ?? mostMegabytes * 2 ** 20
  const file = await open(join(folder, key), constants.O_WRONLY | constants.O_CREAT)
  let end = offset
  let problem: unknown
  try {
    // To its end, whatever is wrong: browsers do not hear an answer while they are still sending.
    for await (const piece of sent) {
      if (end + piece.length > most) problem ??= fileTooLarge(mostMegabytes)
      if (problem || offset > received || complete.has(key)) continue
      await file.write(piece, 0, piece.length, end).then(
        () => (end += piece.length),
        (error: { code?: string }) => (problem = error.code === 'ENOSPC' ? diskFull() : error),
      )
      if (!problem && isCheckDue(end, piece.length)) await requireSpace(folder, 0).catch(error => (problem = error))
    }
  } catch {
    // The connection is lost, and the device goes on when it is back.
  }
  await file.datasync().finally(() => file.close())
  const [now] = await query<PartialFile>(
    `update upload set received = greatest(received, $3), changed = now() where account = $1 and id = $2
    returning ${columns}`,
    [account, id, offset > received ? 0 : end],
  )
  if (problem) throw problem
  return now
}

/**
 * The same for what a browser has recorded, which becomes a film in which people can jump. That knows how long it lasts, better
 * than the clock of a busy device.
 */
export async function joinRecording(folder: string, partial: PartialFile) {
  if (partial.isStored) return { file: await describePartialFile(folder, partial) } // a file never changes
  setWithLimit(complete, partial.key, true, 10_000)
  const path = join(folder, partial.key)
  const to = `${path}.indexed`
  let seconds: number | undefined
  try {
    await requireSpace(folder, partial.received)
    seconds = await indexFilm(partial.account, { path, to })
    if (seconds !== undefined) await rename(to, path)
  } catch (error) {
    report('A recording keeps the form in which it came:', error) // it plays all the same
  }
  await rm(to, { force: true })
  const file = await describePartialFile(folder, partial)
  return { file, length: seconds ? { duration_ms: Math.round(seconds * 1000) } : undefined }
}

/** All of it is here: what is it? */
export async function describePartialFile(folder: string, { key, type }: PartialFile) {
  setWithLimit(complete, key, true, 10_000)
  const hash = createHash('sha256')
  let start: Buffer = Buffer.alloc(0)
  let size = 0
  for await (const piece of createReadStream(join(folder, key)) as AsyncIterable<Buffer>) {
    if (!size) start = piece.subarray(0, 4096)
    hash.update(piece)
    size += piece.length
  }
  return { key, size, sha256: hash.digest('hex'), type: typeOf(start, type) }
}

/** Nobody wants it any more. */
export async function giveUpPartialFile({ query }: Queries, folder: string, { account, id }: Name) {
  const gone = await query<{ key: string }>(
    `delete from upload where account = $1 and id = $2 and not exists (select from file where key = upload.key)
    returning key`,
    [account, id],
  )
  for (const { key } of gone) await rm(join(folder, key), { force: true })
}

/**
 * Deletes those with which nobody has gone on for some days, or visitors for one. What is recorded of a call waits for 13 days for its device, and
 * then has to be put into its place.
 */
export async function tidyPartialFiles({ query }: Queries, folder: string) {
  const gone = await query<{ key: string }>(`with gone as (
      delete from upload where changed < now() - case
        when account like 'visitor %' then interval '1 day'
        when purpose = 'call_recording' then interval '14 days'
        else interval '3 days'
      end returning key
    ) select key from gone where not exists (select from file where key = gone.key)`)
  for (const { key } of gone) await rm(join(folder, key), { force: true })
}
