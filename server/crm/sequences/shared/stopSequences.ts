import { isLeadOpen } from '#common/crm/records/recordLabels.ts'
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

/** The same for all open leads of some customers, with all their profiles: of those with these ids, or of all who are reached there. */
export async function stopSequencesOf(
  c: Changing,
  whose: { id: string } | { contact_keys: string | string[] },
  why: string,
  before?: string,
) {
  const customers = 'id' in whose ? [whose] : await c.asSystem.list('CrmCustomer', { query: whose, limit: MOST })
  if (!customers.length) return
  const profiles = await findAllProfiles(
    customers.map(({ id }) => id),
    c,
  )
  const leads = await c.asSystem.list('CrmRecord', {
    query: { kind: 'LEAD', customer_id: [...profiles.keys()] },
    projection: 'row',
    limit: MOST,
  })
  for (const lead of leads) if (isLeadOpen(lead)) await stopSequences(c, lead.id, why, before)
}
