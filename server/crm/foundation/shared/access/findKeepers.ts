import type { Reading } from '#server/core/feature.ts'
import { listCrmManagers, listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import type { NamedPeople } from '#server/crm/foundation/shared/access/peopleCircle.ts'

type Owned = Pick<NamedPeople, 'owner_email' | 'team_id'>

/**
 * Who hears of what happens with a customer, a record or whatever else names its own people: its owner. If they have left the CRM, it is
 * their team, and else those who manage the CRM.
 */
export async function findKeepers(
  c: Pick<Reading, 'caller' | 'queries' | 'asSystem'>,
  { owner_email, team_id }: Owned,
) {
  const owner = await listCrmPeople(c, [owner_email])
  if (owner.length) return owner
  const [team] = team_id ? await c.asSystem.list('Team', { query: { id: team_id } }) : []
  const colleagues = team ? await listCrmPeople(c, team.member_emails) : []
  return colleagues.length ? colleagues : listCrmManagers(c.queries, c.caller.workspace)
}

/** The one of them who gets what is new, such as a ticket. */
export const findKeeper = async (c: Pick<Reading, 'caller' | 'queries' | 'asSystem'>, owned: Owned) =>
  (await findKeepers(c, owned))[0]?.email ?? owned.owner_email
