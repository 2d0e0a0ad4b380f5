import type { Changing, Followed } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'

/** What somebody has answered is theirs, also once a colleague has corrected who that is: at the record, or at the deal that it has become. */
export async function followCustomers(changes: Followed<'CrmRecord'>[], system: Changing) {
  for (const { id, changed, workspaceId } of changes) {
    const { from, to: customer_id } = changed.customer_id ?? {}
    if (!from || !customer_id) continue
    const c = system.systemIn(workspaceId)
    const { lead_id } = await c.get('CrmRecord', id)
    const query = { record_id: lead_id ? [id, lead_id] : id, customer_id: await findProfileIds(from, c) }
    for (const intake of await c.list('CrmFormIntake', { query, limit: 1000 }))
      await c.update('CrmFormIntake', intake.id, { customer_id })
  }
}
