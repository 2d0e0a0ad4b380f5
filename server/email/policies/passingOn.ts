import { isEmailAddress, sameAddress } from '#common/email/compose/parseRecipients.ts'
import type { VacationReply } from '#common/email/policies/records.ts'
import { vacationStatusOf } from '#common/email/policies/vacation.ts'
import type { ArrivedMail } from '#server/email/shared/arrivals.ts'

type Mail = Pick<ArrivedMail, 'headers' | 'sender' | 'recipient' | 'checks'>

const says = ({ headers }: Mail, name: string, value: RegExp) => !!headers[name]?.some(text => value.test(text))

/** For so long nobody gets a second reply. */
export const REPLY_REST_MS = 4 * 86_400_000

/** No person reads there. */
const isMachine = (address: string) =>
  /^(mailer-daemon|postmaster|listserv|majordomo|(no|do-?not)[-_.]?reply|bounces?([-+=].*)?|owner-.*|.*-(request|bounces?|owner))@/i.test(
    address,
  )

/**
 * Whether the sender gets an automatic reply. Machines and lists get none: two that answer each other would never end. Nor does whoever
 * has written to others, and reaches this mailbox only on the way, as through a list that does not say so.
 */
export function deservesReply(mail: Mail, own: string, vacation: VacationReply | null | undefined, now: number) {
  const { headers, sender, recipient, checks } = mail
  if (!vacation || vacationStatusOf(vacation, now) !== 'ACTIVE') return false
  if (!isEmailAddress(sender) || isMachine(sender) || sameAddress(own, sender)) return false
  if (checks.spf === 'fail') return false // the answer would go to somebody who has written nothing
  if (vacation.contactsOnly && !vacation.contactEmails.some(address => sameAddress(address, sender))) return false
  const isAutomatic =
    says(mail, 'auto-submitted', /^(?!\s*no\b)/i) ||
    says(mail, 'precedence', /bulk|list|junk|auto/i) ||
    says(mail, 'x-auto-response-suppress', /oof|autoreply|all/i) ||
    Object.keys(headers).some(name => name.startsWith('list-'))
  const isMarked = says(mail, 'x-spam-flag', /yes/i) || says(mail, 'x-spam-status', /^yes/i)
  const named = [headers.to, headers.cc].flat().join().toLowerCase()
  return !isAutomatic && !isMarked && [own, recipient].some(address => named.includes(address.toLowerCase()))
}

/** Each mailbox on its way has added its address. */
const MOST_STATIONS = 10

/**
 * Whether a mail may go on to another mailbox. One that has been here before would go round in a circle, and so would what that mailbox
 * or its server answers.
 */
export function mayGoOn({ headers, sender, recipient }: Mail, own: string, to: string) {
  if (sameAddress(sender, to) || /^(mailer-daemon|postmaster)@/i.test(sender)) return false
  const passed = headers['delivered-to'] ?? []
  const wasHere = passed.some(address => [own, recipient].some(here => sameAddress(address, here)))
  return !!sender && !wasHere && passed.length < MOST_STATIONS
}
