import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/usage/functions.ts'
import type { ServiceContacts } from '#common/usage/serviceContacts.ts'
import { saveWorkspaceRecord } from '#server/admin/shared/saveWorkspaceRecord.ts'
import { readAccounts } from '#server/core/accounts/accounts.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

async function answer(
  c: Reading | Changing,
  stored: RecordOf<'ServiceContacts'> | undefined,
): Promise<ServiceContacts> {
  const { owner_email: owner } = await c.get('Workspace', c.caller.workspace)
  const memberships = await c.asSystem.list('WorkspaceMembership', { query: { status: 'active' }, limit: 100_000 })
  const accounts = await readAccounts(
    c.queries,
    memberships.map(({ user_id }) => user_id),
  )
  const members = accounts.flatMap(({ email, email_verified }) => (email_verified && email !== owner ? email : []))
  // Whoever has left hears nothing any more.
  const incident = stored?.selected.incident.filter(email => members.includes(email)) ?? []
  return { owner, members, selected: { incident }, revision: stored?.record_revision ?? '' }
}

export const getServiceContacts = async (_: object, c: Reading) =>
  answer(c, (await c.asSystem.list('ServiceContacts', { limit: 1 }))[0])

export async function saveServiceContacts(
  { selected, revision }: InputOf<typeof functions.saveServiceContacts>,
  c: Changing,
) {
  const { members } = await answer(c, undefined)
  if (!selected.incident.every(email => members.includes(email)))
    throw wrongInput('Only verified members of the workspace can be chosen.')
  const saved = await saveWorkspaceRecord(c, 'ServiceContacts', stored => {
    if ((stored?.record_revision ?? '') !== revision) throw stale()
    return { selected }
  })
  return answer(c, saved)
}
