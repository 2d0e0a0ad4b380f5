import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ForwardingTarget } from '#common/email/policies/functions.ts'
import type * as functions from '#common/email/policies/functions.ts'
import type { MailForwarding } from '#common/email/policies/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findPerson } from '#server/core/reach/people.ts'
import { takeOwnMailbox } from '#server/email/policies/ownMailbox.ts'
import { usersOfMailbox } from '#server/email/shared/usersOfMailbox.ts'
import type { MailboxPlace } from '#server/email/shared/withMailbox.ts'

/** A mailbox elsewhere whose address is known to belong to its people. From one hosted here mail could come back. */
function toTarget({
  id,
  address,
  provider,
  disconnectedAt,
  senderVerifiedUntil,
}: RecordOf<'MailboxConnection'>): ForwardingTarget[] {
  const isVerified = Date.parse(senderVerifiedUntil ?? '') > Date.now()
  return isVerified && !disconnectedAt && provider !== 'HOSTED'
    ? [{ id, address, verifiedUntil: senderVerifiedUntil! }]
    : []
}

/** One of them that the caller may use. */
export async function findForwardingTarget(c: Reading, id: string) {
  const [mailbox] = await c.list('MailboxConnection', { query: { id } })
  return mailbox && toTarget(mailbox)[0]
}

export async function listForwardingTargets(
  { connection_id, after }: InputOf<typeof functions.listForwardingTargets>,
  c: Reading,
) {
  await takeOwnMailbox(c, connection_id)
  const { rows, next } = await c.page('MailboxConnection', { sort: 'address', after, limit: 50 })
  return { items: rows.flatMap(toTarget), nextCursor: next }
}

/**
 * Whether mail can still go there: somebody may have disconnected that mailbox, or given it another address. Or it is closed to whoever owns the
 * mailbox from which the mail comes, as that of an earlier owner is.
 */
export async function isStillThere(
  { queries, systemIn }: Pick<Reading, 'queries' | 'systemIn'>,
  { workspace, connectionId }: MailboxPlace,
  { targetConnectionId, address }: MailForwarding,
) {
  const inside = systemIn(workspace)
  const [target] = await inside.list('MailboxConnection', { query: { id: targetConnectionId } })
  if (!target || target.disconnectedAt || target.address !== address) return false
  const [resource] = await inside.list('HostedResource', { query: { connectionId, kind: 'MAILBOX' } })
  const owner = resource && (await findPerson(queries, resource.ownerUserId, workspace))
  return !!owner && usersOfMailbox(target, [{ ...owner, id: resource.ownerUserId }]).length > 0
}
