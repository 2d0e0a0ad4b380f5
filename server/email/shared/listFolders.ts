import type { ImapFlow } from 'imapflow'
import { within } from '#server/email/shared/within.ts'

const LONGEST_PATH = 1000

/** The folders of a mail server, without those whose names nobody can store. */
export const listFolders = async (imap: ImapFlow) =>
  (await within(imap, { seconds: 60, megabytes: 5 }, () => imap.list())).filter(
    ({ path }) => path && path.length <= LONGEST_PATH && !/[\0\p{Cs}]/u.test(path),
  )
