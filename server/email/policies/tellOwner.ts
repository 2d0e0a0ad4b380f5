import type { Changing } from '#server/core/feature.ts'
import { findPerson } from '#server/core/reach/people.ts'
import type { MailboxPlace } from '#server/email/shared/withMailbox.ts'
import { notify, type Telling } from '#server/notifications/shared/notify.ts'

type Told = Pick<Telling, 'type' | 'title' | 'message' | 'group'> & { tab?: 'vacation' | 'forwarding' | 'quarantine' }

/** Tells the owner of a hosted mailbox, who finds there what to do about it. */
export async function tellOwner(c: Changing, { workspace, connectionId }: MailboxPlace, { tab, ...told }: Told) {
  const query = { connectionId, kind: 'MAILBOX' }
  const [resource] = await c.systemIn(workspace).list('HostedResource', { query })
  // Whoever has left hears nothing of its mails, also while nobody else is there.
  if (!resource || !(await findPerson(c.queries, resource.ownerUserId, workspace))) return
  const place = new URLSearchParams({ section: 'email', mailbox: connectionId, rules: tab ?? 'forwarding' })
  await c.start(notify, {
    to: [resource.ownerUserId],
    event: 'reports',
    url: `/Settings?${place.toString()}`,
    workspace,
    ...told,
  })
}
