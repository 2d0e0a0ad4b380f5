import type { RecordOf } from '#common/core/records.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'

type Sent = Pick<RecordOf<'OutgoingEmail'>, 'recipients' | 'returned'>

/** Those of whom mail servers have said that a mail does not come to them, at once or later. */
export const findMissed = ({ recipients, returned = [] }: Sent) =>
  recipients.filter(
    ({ address, submission }) => submission?.state === 'REJECTED' || returned.some(each => sameAddress(each, address)),
  )

/**
 * Whether a mail has not come to whoever had `asked`, by one of these addresses. If it was written to none of them, that goes for all to whom it was
 * written.
 */
export function hasMissed(mail: Sent, asked: readonly string[] = []) {
  const own = mail.recipients.filter(({ address }) => asked.some(each => sameAddress(each, address)))
  const readers = own.length ? own : mail.recipients.filter(({ role }) => role === 'TO')
  const missed = findMissed(mail)
  return readers.length > 0 && readers.every(reader => missed.includes(reader))
}
