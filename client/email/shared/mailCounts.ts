import { createCounting } from '#client/core/data/createCounting.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/mailbox/functions.ts'

const { countMail } = callable(functions)

/** A browser waits no longer in one go. */
const MOST_MS = 86_400_000
/** Where the clock of a device is ahead, or the answer an older one, the time is over there and the mail is not back. */
const LEAST_MS = 60_000
let returning: ReturnType<typeof setTimeout> | undefined

/** Once a mail comes back that somebody has snoozed, nothing is changed, but they have one more. */
async function count(isFresh: boolean) {
  const counts = await countMail({ __fresh: isFresh })
  clearTimeout(returning)
  if (counts.returnsAt) {
    const rest = Date.parse(counts.returnsAt) - Date.now() + 1000
    returning = setTimeout(mailCounts.reload, rest > 0 ? Math.min(MOST_MS, rest) : LEAST_MS)
  }
  return counts
}

/** What waits in all mailboxes. */
export const mailCounts = createCounting(count, ['RetrievedMessage', 'MailMetadata', 'MailFolder'])
