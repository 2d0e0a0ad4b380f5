import type { RecordOf } from '#common/core/records.ts'
import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import { textIn } from '#server/dashboards/deliveries/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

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

/** Whoever works there no more, also as a guest, gets no more figures, and sends none. Those who got theirs hear of that, and the owner. */
export async function endForLeavers(members: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  for (const { user_email } of members) await sendNoMoreTo(user_email, c.asSystem)
  for (const { user_email } of members) {
    const query = { created_by: user_email, is_active: true }
    const deliveries = await c.asSystem.list('DashboardDeliverySchedule', { query, ...all })
    for (const { id } of deliveries) await c.asSystem.update('DashboardDeliverySchedule', id, ended)
    const readers = new Set(deliveries.flatMap(({ recipient_emails }) => recipient_emails))
    readers.delete(user_email)
    if (readers.size) await tellReaders(c, user_email, readers)
  }
}

async function tellReaders(c: Changing, maker: string, readers: ReadonlySet<string>) {
  const { workspace } = c.caller
  const members = await listMembers(c.queries, workspace)
  const account = await findAccount(c.queries, maker)
  await c.start(notify, {
    to: members.filter(({ email, isOwner }) => isOwner || readers.has(email)).map(({ id }) => id),
    event: 'reports',
    type: 'FIGURES_ENDED',
    title: inEachLanguage(language =>
      textIn(language)('The figures that {0} had sent by email come no more', account?.full_name || maker),
    ),
    message: inEachLanguage(language => textIn(language)('Whoever still needs them can schedule them anew.')),
    url: '/Dashboards',
    workspace,
  })
}
