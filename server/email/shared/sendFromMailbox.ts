import { hasPermission } from '#common/access/permissions.ts'
import { isAutomatic } from '#common/core/history.ts'
import { type EmailAbout, MOST_RECIPIENTS } from '#common/email/compose/content.ts'
import { isEmailAddress } from '#common/email/compose/parseRecipients.ts'
import { sendingProblemOf } from '#common/email/setup/sendingProblemOf.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { noMailbox, tooManyRecipients, wrongRecipient } from '#server/email/compose/errors.ts'
import { sendOutgoing } from '#server/email/outgoing/sendOutgoing.ts'
import { newThread } from '#server/email/shared/newThread.ts'

interface Letter {
  to: readonly string[]
  subject: string
  text: string
  about?: EmailAbout
  /** The id of a mailbox, if somebody has chosen one. */
  from?: string
}

/**
 * The mailbox from which the caller writes. Where nobody has chosen one, personal ones come first, but for customers those that others read
 * too: they answer there.
 */
export async function findMailbox(
  c: Pick<Reading, 'list'>,
  { from, isToCustomer }: { from?: string; isToCustomer?: boolean } = {},
) {
  const search = { ...(from && { query: { id: from } }), sort: isToCustomer ? '-kind' : 'kind' } as const
  return (await c.list('MailboxConnection', search)).find(each => !sendingProblemOf(each))
}

/** Writes to people in the caller's name, from a mailbox of theirs that is proved to be theirs: to strangers nothing else may write. Answers the email. */
export async function sendFromMailbox(c: Changing, { to, subject, text, about, from }: Letter) {
  const { workspace, account, permissions, isOwner } = c.caller
  if (!isOwner && !hasPermission(permissions, 'email.send')) throw forbidden()
  if (to.length > MOST_RECIPIENTS) throw tooManyRecipients(MOST_RECIPIENTS)
  for (const address of to) if (!isEmailAddress(address)) throw wrongRecipient(address)
  const mailbox = await findMailbox(c, { from, isToCustomer: !!about })
  if (!mailbox) throw noMailbox()
  const { id } = await c.asSystem.create('OutgoingEmail', {
    connectionId: mailbox.id,
    contextKind: 'MAILBOX',
    formatVersion: 3,
    state: 'QUEUED',
    subject: subject.slice(0, 998),
    fromName: mailbox.name,
    fromAddress: mailbox.address,
    recipients: to.map(address => ({ role: 'TO', address })),
    text,
    attachments: [],
    delivery: { mode: 'NOW' },
    notBefore: new Date().toISOString(),
    ...(isAutomatic(c.caller.cause) && { is_automatic: true }),
    ...(about && { about, ...newThread(mailbox.id, mailbox.address) }),
  })
  await c.start(sendOutgoing, { workspace, account, id })
  return { id }
}
