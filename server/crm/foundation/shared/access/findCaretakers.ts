import type { Reading } from '#server/core/feature.ts'
import { listCrmManagers, listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'

/**
 * Who hears that an account by which a workspace reaches its customers, or is paid by them, needs somebody: its owner, as long as they use
 * the CRM, and all who can configure it.
 */
export async function findCaretakers(
  c: Pick<Reading, 'caller' | 'queries'>,
  { owner_email }: { owner_email: string },
): Promise<string[]> {
  const owners = await listCrmPeople(c, [owner_email])
  const managers = await listCrmManagers(c.queries, c.caller.workspace)
  return [...new Set([...owners, ...managers].map(({ id }) => id))]
}
