import { read } from '#common/core/functions.ts'
import type { OriginalMail } from '#common/email/read/parsedMail.ts'

/** All that a mail says. It never changes, but who may read it does. */
export const readOriginalEmail = read<(input: { sourceId: string }) => OriginalMail>({ ttlMs: 60_000 })
