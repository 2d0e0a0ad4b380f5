import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/accounting/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { connectionExists, tooManyConnections } from '#server/crm/accounting/errors.ts'

const MOST_CONNECTIONS = 50

export async function createConnection({ teamId, ...typed }: InputOf<typeof functions.createConnection>, c: Changing) {
  await waitForTurn(c.queries, `accounting of ${c.caller.workspace}`)
  if (teamId) await c.asSystem.get('Team', teamId)
  const all = await c.asSystem.list('CrmAccountingConnection', { limit: MOST_CONNECTIONS })
  if (all.length === MOST_CONNECTIONS) throw tooManyConnections(MOST_CONNECTIONS)
  // What stands there would count twice.
  const twin = all.find(
    each =>
      each.providerInstance === typed.providerInstance && each.legalEntityNamespace === typed.legalEntityNamespace,
  )
  if (twin) throw connectionExists(twin.name)
  return c.asSystem.create('CrmAccountingConnection', {
    ...typed,
    disconnected: false,
    sourceGeneration: 1,
    access: teamId ? [{ team_id: teamId, grants: ['READ'] }] : [],
  })
}

export async function saveAccess(
  { connection_id, revision, access }: InputOf<typeof functions.saveAccess>,
  c: Changing,
) {
  const known = await c.asSystem.get('CrmAccountingConnection', connection_id)
  for (const { team_id } of access)
    if (!known.access.some(each => each.team_id === team_id)) await c.asSystem.get('Team', team_id)
  return c.asSystem.update(
    'CrmAccountingConnection',
    connection_id,
    { access: access.filter(({ grants }) => grants.length) },
    revision,
  )
}
