import type { RecordOf } from '#common/core/records.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import type { Rule } from '#server/core/access.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { portalClosed } from '#server/crm/portal/errors.ts'

export interface OpenPortal {
  principal: RecordOf<'PortalPrincipal'>
  /** The ids of all profiles of their customer. What belongs to another one is not theirs. */
  customers: string[]
  /** All of the workspace: answers name each field that leaves it. */
  inside: Pick<Reading, 'get' | 'list' | 'page'>
}

/** Who asks, and for which customer: the account has joined, its access stands, and the customer is not archived. */
export async function openPortal({ workspace_id, principal_id }: PortalPlace, c: Reading): Promise<OpenPortal> {
  const inside = c.systemIn(workspace_id)
  const query = { id: principal_id, account_id: c.caller.account, revoked_at: null }
  const [principal] = (await isSuspended(c.queries, workspace_id))
    ? []
    : await inside.list('PortalPrincipal', { query, limit: 1 })
  if (!principal) throw portalClosed()
  const customers = await findOpenProfiles(principal.customer_id, inside)
  if (!customers.length) throw portalClosed()
  return { principal, customers, inside }
}

/**
 * The workspace itself, for what a customer does there on their own page. That names no author: their address would outlast them, and be read by
 * those who see none.
 */
export const forCustomer = (c: Changing, { workspace_id }: Pick<PortalPlace, 'workspace_id'>) =>
  c.as({ ...systemOf(workspace_id), account: c.caller.account })

/** The ids of all profiles of a customer whose page is open: none while they are archived. */
export async function findOpenProfiles(id: string, inside: Pick<Reading, 'get' | 'list'>) {
  const [own] = await inside.list('CrmCustomer', { query: { id }, limit: 1 })
  const profiles = own ? await findProfiles(id, inside) : []
  return profiles[0]?.archived_at ? [] : profiles.map(({ id }) => id)
}

/**
 * Lets in the customer whose page it is. All functions of the portal take `place` as their input, begin with this rule, and read with
 * `openPortal`:
 *
 *     f.function('listPortalPlants', { input: place, access: joined }, async (input, c) => {
 *       const { customers, inside } = await openPortal(input, c)
 *       const plants = await inside.list('Plant', { query: { customer_id: customers } })
 *       return plants.map(({ id, name }) => ({ id, name })) // never the record itself
 *     })
 */
export const joined: Rule<PortalPlace> = { needs: 'session', check: (input, c) => openPortal(input, c) }
