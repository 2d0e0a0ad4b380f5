import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ForwardingTarget } from '#common/email/policies/functions.ts'
import type * as functions from '#common/email/policies/functions.ts'
import type { MailForwarding } from '#common/email/policies/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { takeOwnMailbox } from '#server/email/policies/ownMailbox.ts'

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

/** Whether mail can still go there: somebody may have disconnected that mailbox, or given it another address. */
export async function isStillThere(
  c: Pick<Reading, 'systemIn'>,
  workspace: string,
  { targetConnectionId, address }: MailForwarding,
) {
  const [mailbox] = await c.systemIn(workspace).list('MailboxConnection', { query: { id: targetConnectionId } })
  return !!mailbox && !mailbox.disconnectedAt && mailbox.address === address
}
