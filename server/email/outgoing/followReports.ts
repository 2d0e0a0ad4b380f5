import { sameAddress } from '#common/email/compose/parseRecipients.ts'
import type { Follower } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import { tellOfOutgoing } from '#server/email/outgoing/tellOfOutgoing.ts'
import { usersOfMailbox } from '#server/email/shared/usersOfMailbox.ts'

/**
 * A mail server reports later that a mail which was taken has not reached somebody. Whoever has written it hears of that, or if they have left,
 * the others of the mailbox. And whoever answers a mail has got it, though its server has never said that it was taken.
 */
export const followReports: Follower<'RetrievedMessage'> = async (changes, c) => {
  const id = changes.filter(({ action }) => action === 'created').map(each => each.id)
  if (!id.length) return
  const mails = await c.asSystem.list('RetrievedMessage', { query: { id }, projection: 'row', limit: id.length })
  const messageId = mails.flatMap(({ parsed }) => (parsed.reports?.length ? [] : (parsed.inReplyTo ?? [])))
  const unsure = messageId.length
    ? await c.asSystem.list('OutgoingEmail', { query: { messageId, state: 'UNKNOWN' }, projection: 'row' })
    : []
  for (const email of unsure) await c.asSystem.update('OutgoingEmail', email.id, { state: 'ACCEPTED', code: null })
  for (const { connectionId, parsed } of mails) {
    const { reports = [], references, inReplyTo } = parsed
    const failed = reports.flatMap(({ action, address }) => (action === 'failed' ? address : []))
    if (!failed.length) continue
    const messageId = [...references, ...(inReplyTo ? [inReplyTo] : [])]
    const query = { connectionId, messageId }
    const [email] = messageId.length
      ? await c.asSystem.list('OutgoingEmail', { query, sort: '-created_date', projection: 'row', limit: 1 })
      : []
    if (!email) continue
    const { recipients, returned = [], created_by } = email
    const isIn = (addresses: string[], address: string) => addresses.some(each => sameAddress(each, address))
    // Nobody else of the mailbox knows who got it unseen.
    const missed = recipients.flatMap(({ address }) =>
      isIn(failed, address) && !isIn(returned, address) ? address : [],
    )
    if (!missed.length) continue
    await c.asSystem.update('OutgoingEmail', email.id, { returned: [...returned, ...missed] })
    const members = await listMembers(c.queries, c.caller.workspace)
    const author = members.find(each => each.email === created_by)
    const readers = author ? [author] : usersOfMailbox(await c.asSystem.get('MailboxConnection', connectionId), members)
    await tellOfOutgoing(
      c,
      email,
      'An email came back undelivered',
      readers.map(each => each.id),
      // That stays news if the email is sent again to others.
      `OutgoingEmail returned ${email.id}`,
    )
  }
}
