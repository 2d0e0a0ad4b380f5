import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { findPresentKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'

/** What has to be known of a connection by which people write. */
export interface Connection {
  id: string
  workspace_id: string | null
  owner_email: string
  team_id?: string | null
  name?: string
  queue_id?: string | null
}

const idOf = ({ id }: Pick<Connection, 'id'>) => fixedId(id, 'inbox')

const insideOf = (c: Changing, workspace: string | null) => c.as(systemOf(workspace ?? ''))

/** Whoever has left the workspace, or may not use the CRM any more. */
const hasLeft = async (email: string, inside: Changing) => !(await listCrmPeople(inside, [email])).length

/**
 * Says who reads and answers what comes in by a connection, as long as it belongs to no record. To be called whenever its owner or team
 * has changed.
 */
export async function keepPeople(c: Changing, connection: Connection): Promise<RecordOf<'CrmInbox'>> {
  const { owner_email, team_id = null, queue_id = null, name = '', workspace_id } = connection
  const inside = insideOf(c, workspace_id)
  const people = { owner_email, team_id, queue_id, name, is_left: await hasLeft(owner_email, inside) }
  const [known] = await inside.list('CrmInbox', { query: { id: idOf(connection) } })
  return known
    ? inside.update('CrmInbox', known.id, people)
    : inside.create('CrmInbox', { id: idOf(connection), channel_id: connection.id, ...people })
}

export const findInbox = async (c: Changing, connection: Connection) =>
  (await insideOf(c, connection.workspace_id).list('CrmInbox', { query: { id: idOf(connection) } }))[0] ??
  keepPeople(c, connection)

/** What comes in for somebody who is not there any more, or lost the CRM with their role, is for those who manage the workspace. */
export async function renewInboxes(c: Changing) {
  const inside = insideOf(c, c.caller.workspace)
  for (const { id, owner_email, is_left } of await inside.list('CrmInbox')) {
    const isLeft = await hasLeft(owner_email, inside)
    if (isLeft !== !!is_left) await inside.update('CrmInbox', id, { is_left: isLeft })
  }
}

/** Who hears of what comes in there: whoever has the connection, and their team. */
export async function findHearers(c: Changing, connection: Pick<Connection, 'owner_email' | 'team_id'>) {
  const { owner_email, team_id } = connection
  const keepers = await findPresentKeepers(c, { owner_email, team_id })
  const [team] = team_id ? await c.asSystem.list('Team', { query: { id: team_id } }) : []
  return [...keepers.map(({ email }) => email), ...(team?.member_emails ?? [])]
}
