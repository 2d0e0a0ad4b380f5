import type { Changing, Follower } from '#server/core/feature.ts'

export const ended = { is_active: false, next_delivery_at: null }

const all = { limit: 1000 }

/** Takes an address out of all deliveries of a workspace. */
export async function sendNoMoreTo(reader: string, inside: ReturnType<Changing['systemIn']>) {
  const query = { recipient_emails: reader as never, is_active: true }
  for (const { id, recipient_emails } of await inside.list('DashboardDeliverySchedule', { query, ...all })) {
    const others = recipient_emails.filter(each => each !== reader)
    await inside.update('DashboardDeliverySchedule', id, others.length ? { recipient_emails: others } : ended)
  }
}

/** Whoever has left a workspace gets no more figures of it, and sends none. */
export const endForLeavers: Follower<'WorkspaceMembership'> = async (changes, c) => {
  for (const { id, workspaceId, changed } of changes) {
    if (changed.status?.to !== 'deactivated') continue
    const inside = c.systemIn(workspaceId)
    const { user_email } = await inside.get('WorkspaceMembership', id)
    await sendNoMoreTo(user_email, inside)
    const query = { created_by: user_email, is_active: true }
    for (const delivery of await inside.list('DashboardDeliverySchedule', { query, ...all }))
      await inside.update('DashboardDeliverySchedule', delivery.id, ended)
  }
}
