import { hasInteractionPermission } from '#common/interactions/participants.ts'
import type { StoredParticipant } from '#common/interactions/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'

type Asking = Pick<Reading, 'caller' | 'queries' | 'systemIn'>

/** What is in force in which the caller and somebody else take part, each for another workspace. `except`: not for this one. */
async function findShared(c: Asking, email: string, except?: string) {
  const workspaces = (await findWorkspaces(c.queries, c.caller.account)).filter(workspace => workspace !== except)
  const query = { status: ['ACTIVE' as const, 'SUSPENDED' as const] }
  const found = workspaces.map(async workspace =>
    (await c.systemIn(workspace).list('Interaction', { query, limit: 1000 })).flatMap(interaction => {
      const { participants } = interaction
      const own = participants.find(person => person.workspace_id === workspace && person.email === c.caller.email)
      const other = participants.find(person => person.workspace_id !== workspace && person.email === email)
      return own && other ? { ...interaction, both: [own, other] } : []
    }),
  )
  return (await Promise.all(found)).flat()
}

/** Whether the caller and somebody else take part for two workspaces that let their people write to each other. */
export async function areConnected(c: Asking, email: string) {
  return (await findShared(c, email)).some(({ status, terms, direct_messages_enabled, both }) => {
    const writes = (person: StoredParticipant) =>
      !person.is_intern && hasInteractionPermission('canDirectMessage', person, terms)
    return status === 'ACTIVE' && direct_messages_enabled !== false && both.every(writes)
  })
}

/** The same for what they have together already: a pause ends nothing of that, nor does it that they may not write to each other. */
export const workTogether = async (c: Asking, email: string, except?: string) =>
  (await findShared(c, email, except)).length > 0
