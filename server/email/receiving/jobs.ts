import { job } from '#server/core/jobs/jobs.ts'
import type { MailboxPlace } from '#server/email/shared/withMailbox.ts'

/** Receives what is new in a mailbox, in one folder or in all that are chosen. */
export const receiveMail = job<MailboxPlace & { path?: string }>('receiveMail', { mostAtOnce: 20 })

/** Receives what was there before, the newest first. */
export const receiveOldMail = job<MailboxPlace, { received: number }>('receiveOldMail', { isLong: 'oldMails' })

/** Goes through all mailboxes. */
export const receiveAllMail = job('receiveAllMail', { everyMinutes: 5 })
