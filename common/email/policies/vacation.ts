import { isEmailAddress } from '#common/email/compose/parseRecipients.ts'
import type { MailForwarding, VacationReply } from '#common/email/policies/records.ts'

export const MOST_SUBJECT = 998
export const MOST_REPLY = 10_000
export const MOST_REPLY_CONTACTS = 20
const MOST_REPLY_MS = 90 * 86_400_000

type Period = Pick<VacationReply, 'from' | 'until'>

/** How it goes with an automatic reply that somebody has set, or that nobody has. */
export function vacationStatusOf(vacation: Period | null | undefined, now: number) {
  if (!vacation) return 'OFF'
  if (Date.parse(vacation.until) <= now) return 'EXPIRED'
  return Date.parse(vacation.from) > now ? 'SCHEDULED' : 'ACTIVE'
}
export type VacationStatus = ReturnType<typeof vacationStatusOf>

/** Whether somebody can set it like this. */
export function isSettableVacation(reply: VacationReply, now: number) {
  const [from, until] = [Date.parse(reply.from), Date.parse(reply.until)]
  return (
    (!reply.contactsOnly || reply.contactEmails.length > 0) &&
    reply.contactEmails.length <= MOST_REPLY_CONTACTS &&
    reply.contactEmails.every(isEmailAddress) &&
    !!reply.subject.trim() &&
    !!reply.text.trim() &&
    from < until &&
    until > now &&
    until - from <= MOST_REPLY_MS
  )
}

/** Whether mail still goes on to where somebody has sent it. Once they have heard that this is over, it is. */
export const isForwarding = (
  forwarding: MailForwarding | null | undefined,
  now: number,
): forwarding is MailForwarding => !!forwarding && !forwarding.isEndTold && Date.parse(forwarding.verifiedUntil) > now
