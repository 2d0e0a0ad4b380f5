import { rm } from 'node:fs/promises'
import { job } from '#server/core/jobs/jobs.ts'
import type { ArrivedMail, MailForMailbox } from '#server/email/shared/arrivals.ts'

/** Puts a mail into the inbox of its mailbox, and lets its bytes here go. */
export const fileArrival = job<MailForMailbox>('fileArrival', { mostAtOnce: 20 })

/** Lets go of the bytes of a mail that was kept. */
export const dropArrival = ({ path }: Pick<ArrivedMail, 'path'>) => rm(path, { force: true })
