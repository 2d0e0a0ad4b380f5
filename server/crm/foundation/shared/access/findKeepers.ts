import { findLeaveNow } from '#server/attendance/shared/findLeave.ts'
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
  return owner.length ? owner : findDeputies(c, { owner_email, team_id })
}

async function findDeputies(c: Pick<Reading, 'caller' | 'queries' | 'asSystem'>, { owner_email, team_id }: Owned) {
  const [team] = team_id ? await c.asSystem.list('Team', { query: { id: team_id } }) : []
  const others = team?.member_emails.filter(email => email !== owner_email) ?? []
  const colleagues = others.length ? await listCrmPeople(c, others) : []
  return colleagues.length ? colleagues : listCrmManagers(c.queries, c.caller.workspace)
}

/** The same for what somebody waits for: while its owner is on leave, it is those too who come after them. */
export async function findPresentKeepers(c: Pick<Reading, 'caller' | 'queries' | 'asSystem'>, owned: Owned) {
  const keepers = await findKeepers(c, owned)
  const isAway =
    keepers.some(({ email }) => email === owned.owner_email) && (await findLeaveNow(c, [owned.owner_email])).length
  if (!isAway) return keepers
  const deputies = await findDeputies(c, owned)
  return [...keepers, ...deputies.filter(({ email }) => email !== owned.owner_email)]
}

/** The one of them who gets what is new, such as a ticket. */
export const findKeeper = async (c: Pick<Reading, 'caller' | 'queries' | 'asSystem'>, owned: Owned) =>
  (await findKeepers(c, owned))[0]?.email ?? owned.owner_email
