import { seesContacts } from '#common/crm/governance/fieldAccess.ts'
import type { Reading } from '#server/core/feature.ts'
import { findOpenProfiles } from '#server/crm/portal/shared/openPortal.ts'

/** The accounts that have joined for a customer, for whoever sends them something. `shown` is what the caller may know of them. */
export async function listAudiences(customer_id: string, c: Reading) {
  const customers = await findOpenProfiles(customer_id, c.asSystem)
  const query = { customer_id: customers, revoked_at: null }
  const principals = customers.length
    ? await c.asSystem.list('PortalPrincipal', { query, sort: 'label', limit: 200 })
    : []
  const isSeen = seesContacts(c.caller)
  return principals.map(principal => {
    const { id, label, email } = principal
    return { principal, shown: { id, label, ...(isSeen && { email }) } }
  })
}
