import { isForwarding } from '#common/email/policies/vacation.ts'
import type { Changing, Followed } from '#server/core/feature.ts'

/** Mail goes on to an address for as long as that is verified. What has ended begins again only when its person wants it. */
export async function prolongForwarding(changes: Followed<'MailboxConnection'>[], c: Changing) {
  const now = Date.now()
  for (const { id, workspaceId, changed } of changes) {
    const { from, to } = changed.senderVerifiedUntil ?? {}
    if (!from || !to || Date.parse(from) <= now || to <= from) continue
    const inside = c.systemIn(workspaceId)
    for (const { id: policy, forwarding } of await inside.list('MailboxPolicy', { limit: 1000 }))
      if (isForwarding(forwarding, now) && forwarding.targetConnectionId === id)
        await inside.update('MailboxPolicy', policy, { forwarding: { ...forwarding, verifiedUntil: to } })
  }
}
