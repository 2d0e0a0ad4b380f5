import { LEAD_STATUSES } from '#common/crm/records/recordLabels.ts'
import { stopRuns } from '#server/automations/shared/steerRuns.ts'
import type { Changing } from '#server/core/feature.ts'
import { findAllProfiles } from '#server/crm/customers/shared/findProfiles.ts'

/**
 * Ends all sequences in which a lead is, or only those from `before` an instant. `why` is what people read there: it stands in the `copy.ts` of the
 * server's feature.
 */
export const stopSequences = (c: Changing, record_id: string, why: string, before?: string) =>
  stopRuns(c, record_id, 'crm.lead.enrolled', why, before)

const MOST = 10_000

/**
 * The same for all leads of some customers, with all their profiles: of the one with this id, and of all who are reached there. Those that are
 * disqualified may be open again tomorrow.
 */
export async function stopSequencesOf(
  c: Changing,
  { id, contact_keys }: { id?: string | null; contact_keys?: string | null },
  why: string,
  before?: string,
) {
  const reached = contact_keys ? await c.asSystem.list('CrmCustomer', { query: { contact_keys }, limit: MOST }) : []
  const customers = [...(id ? [id] : []), ...reached.map(customer => customer.id)]
  if (!customers.length) return
  const profiles = await findAllProfiles(customers, c)
  const leads = await c.asSystem.list('CrmRecord', {
    query: { kind: 'LEAD', status: [...LEAD_STATUSES], customer_id: [...profiles.keys()] },
    projection: 'row',
    limit: MOST,
  })
  for (const { id: lead } of leads) await stopSequences(c, lead, why, before)
}
