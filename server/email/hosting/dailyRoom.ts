import type { Changing } from '#server/core/feature.ts'
import type { Recipient } from '#server/email/hosting/findRecipient.ts'
import { countToday, readToday } from '#server/email/hosting/queries.ts'
import { refuseForNow } from '#server/email/shared/arrivals.ts'

/** What a mailbox gets within a day, in kilobytes: strangers could fill the disk. */
const MOST_FOR_MAILBOX = 512 * 1024
/** So many mails are passed on to whoever looks after a domain: we would write to them without end. */
const MOST_FOR_OWNER = 100

/** One mailbox can have several addresses. */
export const placeOf = (recipient: Recipient) =>
  recipient.kind === 'MAILBOX' ? recipient.connectionId : recipient.address

/** Refuses an address that has got too much today. The others to whom a mail goes still get it. */
export async function requireRoomToday({ queries }: Pick<Changing, 'queries'>, recipient: Recipient) {
  const most = recipient.kind === 'MAILBOX' ? MOST_FOR_MAILBOX : MOST_FOR_OWNER
  if ((await readToday(queries, `mail for ${placeOf(recipient)}`)) >= most)
    throw refuseForNow('This address gets too much mail today')
}

/** Counts a mail that is taken, also if it is the one too many. */
export const countArrival = ({ queries }: Pick<Changing, 'queries'>, recipient: Recipient, bytes: number) =>
  countToday(
    queries,
    `mail for ${placeOf(recipient)}`,
    recipient.kind === 'MAILBOX' ? Math.ceil(bytes / 1024) : 1,
    2 ** 30,
  )
