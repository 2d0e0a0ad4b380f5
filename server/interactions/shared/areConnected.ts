import { hasInteractionPermission } from '#common/interactions/participants.ts'
import type { StoredParticipant } from '#common/interactions/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'

/** Whether the caller and somebody else take part for two workspaces that let their people write to each other. */
export async function areConnected(c: Pick<Reading, 'caller' | 'queries' | 'systemIn'>, email: string) {
  for (const workspace of await findWorkspaces(c.queries, c.caller.account)) {
    const interactions = await c.systemIn(workspace).list('Interaction', { query: { status: 'ACTIVE' }, limit: 1000 })
    for (const { participants, terms, direct_messages_enabled } of interactions) {
      if (direct_messages_enabled === false) continue
      const writes = (person: StoredParticipant | undefined) =>
        !!person && !person.is_intern && hasInteractionPermission('canDirectMessage', person, terms)
      const own = participants.find(person => person.workspace_id === workspace && person.email === c.caller.email)
      const other = participants.find(person => person.workspace_id !== workspace && person.email === email)
      if (writes(own) && writes(other)) return true
    }
  }
  return false
}
