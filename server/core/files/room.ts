import { statfs } from 'node:fs/promises'
import type { Queries } from '#server/core/database/database.ts'
import { diskFull, tooManyFiles } from '#server/core/files/errors.ts'
import type { Settings } from '#server/core/settings.ts'

/** So much of the disk is the database's alone, which could store nothing more without it, or a tenth of a small one. */
const RESERVE = 2 * 2 ** 30
/** How many of the largest recordings somebody may send within a day. */
const MOST_RECORDINGS = 10

/** Refuses what would take the last of the disk. */
export async function requireSpace(folder: string, bytes: number) {
  const { bavail, blocks, bsize } = await statfs(folder)
  if (bavail * bsize - bytes < Math.min(RESERVE, (blocks * bsize) / 10)) throw diskFull()
}

const CHECK_EVERY = 16 * 2 ** 20

/** Whether this piece, which ends here, is the one after which to look again: many files can arrive at the same moment. */
export const isCheckDue = (end: number, length: number) => end % CHECK_EVERY < length

/** How much somebody may send within a day. */
export interface Allowance {
  bytes: number
  files: number
}
export const allowanceOf = ({ MAX_RECORDING_MB }: Pick<Settings, 'MAX_RECORDING_MB'>): Allowance => ({
  bytes: MOST_RECORDINGS * MAX_RECORDING_MB * 2 ** 20,
  files: Infinity,
})

/** Refuses what somebody sends who has filled much of the disk today. */
export async function requireAllowance({ query }: Queries, most: Allowance, account: string, bytes = 0) {
  const [sent] = await query<Allowance>(
    `select count(*)::int files, coalesce(sum(size), 0)::float8
      + (select coalesce(sum(received), 0) from upload where account = $1 and not exists (select from file where key = upload.key))
      ::float8 bytes from file where account = $1 and created > now() - interval '1 day'`,
    [account],
  )
  if (sent!.bytes + bytes > most.bytes || sent!.files >= most.files) throw tooManyFiles()
}
