import type { RecordOf } from '#common/core/records.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'

/** Whether mail servers have said of all to whom a mail was written that it does not come to them, at once or later. */
export const hasReachedNobody = ({
  recipients,
  returned = [],
}: Pick<RecordOf<'OutgoingEmail'>, 'recipients' | 'returned'>) => {
  const readers = recipients.filter(({ role }) => role === 'TO')
  const isMissed = ({ address, submission }: (typeof readers)[number]) =>
    submission?.state === 'REJECTED' || returned.some(each => sameAddress(each, address))
  return readers.length > 0 && readers.every(isMissed)
}
