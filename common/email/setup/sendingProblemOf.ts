import type { RecordOf } from '#common/core/records.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { SendingPurpose } from '#common/email/records.ts'

/** Why people can write to nobody from a mailbox now, if so. Campaigns ask for another purpose than their own mails. */
export function sendingProblemOf(
  { disconnectedAt, senderVerifiedUntil, allowedPurposes }: RecordOf<'MailboxConnection'>,
  purpose: SendingPurpose = 'CORRESPONDENCE',
): EmailErrorCode | undefined {
  if (disconnectedAt) return 'EMAIL_DISCONNECTED'
  if (!(allowedPurposes ?? ['CORRESPONDENCE']).includes(purpose))
    return purpose === 'CORRESPONDENCE' ? 'EMAIL_NO_CORRESPONDENCE' : 'EMAIL_NO_CAMPAIGNS'
  if (!(Date.parse(senderVerifiedUntil ?? '') > Date.now())) return 'EMAIL_SENDER_UNVERIFIED'
}
