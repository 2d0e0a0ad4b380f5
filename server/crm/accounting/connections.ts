/*
 * Creates accounting connections, sets which teams may do what with them, and switches their mode
 * or deactivates them. Creation and lifecycle changes take the workspace's accounting turn before
 * they read, so that the limit, the search for a twin and the review hash still hold at the write.
 * A lifecycle change needs the hash from `reviewConnection`, made from the same input.
 */
import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/accounting/functions.ts'
import type { ConnectionLifecycle } from '#common/crm/accounting/functions.ts'
import { connected, settleClosed } from '#server/connections/shared/connections.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { connectionExists, odooNotConnected, tooManyConnections } from '#server/crm/accounting/errors.ts'

const MOST_CONNECTIONS = 50

export async function createConnection({ teamId, ...typed }: InputOf<typeof functions.createConnection>, c: Changing) {
  await waitForTurn(c.queries, `accounting of ${c.caller.workspace}`)
  // The result is not used: the call is there to fail for a team that can't be had.
  if (teamId) await c.asSystem.get('Team', teamId)
  const all = await c.asSystem.list('CrmAccountingConnection', { limit: MOST_CONNECTIONS })
  // With 49 connections one more is let in, with 50 none. Past this line `all` is also known to be
  // complete, which the search for a twin relies on.
  if (all.length === MOST_CONNECTIONS) throw tooManyConnections(MOST_CONNECTIONS)
  // What stands there would count twice.
  const twin = all.find(
    each =>
      each.providerInstance === typed.providerInstance && each.legalEntityNamespace === typed.legalEntityNamespace,
  )
  if (twin) throw connectionExists(twin.name)
  return c.asSystem.create('CrmAccountingConnection', {
    ...typed,
    ...connected(),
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
  // Only teams that are new to the list are looked up; those that already had access pass without
  // it.
  for (const { team_id } of access)
    if (!known.access.some(each => each.team_id === team_id)) await c.asSystem.get('Team', team_id)
  // Teams left without grants are dropped, because the record's circle gives VIEW to every team
  // listed, even one with an empty list of grants.
  return c.asSystem.update(
    'CrmAccountingConnection',
    connection_id,
    { access: access.filter(({ grants }) => grants.length) },
    revision,
  )
}

async function openLifecycle({ connection_id, mode, disconnected }: ConnectionLifecycle, c: Reading | Changing) {
  const connection = await c.get('CrmAccountingConnection', connection_id)
  // Odoo lets us in only with what somebody has entered for it.
  if (mode === 'ODOO18' && connection.mode !== mode && !connection.profileId) throw odooNotConnected()
  // Counts bindings by their `retired` value. The `false` group is those in use, and it may be
  // missing when there are none.
  const accounts = await c.count('CrmAccountingBinding', 'retired', { query: { connection_id } })
  return {
    reviewHash: hashOfReview([connection.record_revision, mode, disconnected]),
    accounts: accounts.false ?? 0,
  }
}

export const reviewConnection = (input: ConnectionLifecycle, c: Reading) => openLifecycle(input, c)

export async function connectionLifecycle(
  { reviewHash, ...input }: ConnectionLifecycle & { reviewHash: string },
  c: Changing,
) {
  await waitForTurn(c.queries, `accounting of ${c.caller.workspace}`)
  if ((await openLifecycle(input, c)).reviewHash !== reviewHash) throw stale()
  const { connection_id, mode, disconnected } = input
  // Switching from ODOO18 to another mode makes this false, just as deactivating does: open
  // requests are settled and the connected state is not set again.
  const isRead = mode === 'ODOO18' && !disconnected
  // Nobody need enter what opens it any more.
  if (!isRead) await settleClosed(c, connection_id)
  // What was refused before is tried again: if it still is, everybody hears of that anew.
  return c.asSystem.update('CrmAccountingConnection', connection_id, {
    mode,
    disconnected,
    ...(isRead && connected()),
  })
}
