import type { Changing } from '#server/core/feature.ts'
import type { MailboxPlace } from '#server/email/shared/withMailbox.ts'
import { notify, type Telling } from '#server/notifications/shared/notify.ts'

type Told = Pick<Telling, 'type' | 'title' | 'message' | 'group'> & { tab?: 'vacation' | 'forwarding' | 'quarantine' }

/** Tells the owner of a hosted mailbox, who finds there what to do about it. */
export async function tellOwner(c: Changing, { workspace, connectionId }: MailboxPlace, { tab, ...told }: Told) {
  const query = { connectionId, kind: 'MAILBOX' }
  const [resource] = await c.systemIn(workspace).list('HostedResource', { query })
  if (!resource) return
  const place = new URLSearchParams({ workspace, connection: connectionId, policies: tab ?? 'forwarding' })
  await c.start(notify, {
    to: [resource.ownerUserId],
    event: 'reports',
    url: `/WorkspaceEmail?${place.toString()}`,
    workspace,
    ...told,
  })
}
