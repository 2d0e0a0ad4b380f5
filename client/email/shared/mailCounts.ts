import { createCounting } from '#client/core/data/createCounting.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/mailbox/functions.ts'

const { countMail } = callable(functions)

/** What waits in all mailboxes. */
export const mailCounts = createCounting(() => countMail({}), ['RetrievedMessage', 'MailMetadata', 'MailFolder'])
