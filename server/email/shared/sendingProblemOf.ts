import type { RecordOf } from '#common/core/records.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'

/** Why people can write to nobody from a mailbox now, if so. */
export function sendingProblemOf({
  disconnectedAt,
  senderVerifiedUntil,
  allowedPurposes,
}: RecordOf<'MailboxConnection'>): EmailErrorCode | undefined {
  if (disconnectedAt) return 'EMAIL_DISCONNECTED'
  if (allowedPurposes?.includes('CORRESPONDENCE') === false) return 'EMAIL_NO_CORRESPONDENCE'
  if (!(Date.parse(senderVerifiedUntil ?? '') > Date.now())) return 'EMAIL_SENDER_UNVERIFIED'
}
