import type { EmailRecipient } from '#common/email/compose/content.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'
import { authorsOf } from '#common/email/read/authorsOf.ts'
import type { ParsedMail } from '#common/email/read/parsedMail.ts'
import type { MailAddress } from '#common/email/records.ts'

// As the mail programs of other countries put it, too.
const answered = /^\s*(re|aw|sv|antw|ynt|پاسخ)\s*:/i
const passedOn = /^\s*(fwd?|wg|tr|ilt|هدایت)\s*:/i

export const answerSubject = (subject: string) => (answered.test(subject) ? subject : `Re: ${subject}`).slice(0, 998)
export const forwardSubject = (subject: string) => (passedOn.test(subject) ? subject : `Fwd: ${subject}`).slice(0, 998)

type Addressed = Pick<ParsedMail, 'from' | 'to' | 'cc' | 'replyTo'>

/**
 * To whom an answer goes. Whoever answers their own mail goes on writing to the same people. `own`: all addresses of the mailbox from which that
 * leaves. `others`: those of the other mailboxes here.
 */
export function answerRecipients(
  { from, to, cc, replyTo }: Addressed,
  mode: 'SINGLE' | 'ALL',
  own: readonly string[],
  others: readonly string[] = [],
): EmailRecipient[] {
  const isOwn = ({ address }: MailAddress) => own.some(each => sameAddress(each, address))
  const authors = authorsOf({ from, replyTo }, address => [...own, ...others].some(each => sameAddress(each, address)))
  const writesOn = authors.some(isOwn)
  const first = writesOn ? to : authors
  const copied = mode === 'SINGLE' ? [] : [...(writesOn ? [] : to), ...cc].filter(person => !isOwn(person))
  const people = [
    ...first.map(person => ({ role: 'TO' as const, ...person })),
    ...copied.map(person => ({ role: 'CC' as const, ...person })),
  ]
  return people.filter(
    ({ address }, at) => address && people.findIndex(other => sameAddress(other.address, address)) === at,
  )
}
