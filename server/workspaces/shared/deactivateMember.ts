import type { RecordOf } from '#common/core/records.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { waitForTurn } from '#server/core/waitForTurn.ts'

/** Who owns a workspace stays the same until this change is over, and so do its members. */
export const takeMembers = (c: Changing, workspace: string) => waitForTurn(c.queries, `members of ${workspace}`)

/** Somebody other than the owner, whom nobody else removes or makes the owner until this is over. */
export async function takeMember(c: Changing, workspace: string, id: string): Promise<RecordOf<'WorkspaceMembership'>> {
  await takeMembers(c, workspace)
  const inside = c.systemIn(workspace)
  const membership = await inside.get('WorkspaceMembership', id)
  const { owner_email } = await inside.get('Workspace', workspace)
  if (membership.user_email === owner_email) throw new Refusal(403, 'OWNER_STAYS', 'The owner of the workspace stays.')
  return membership
}

/** Ends somebody's access at once. Their membership stays, so that their name stays on their work. */
export async function deactivateMember(c: Changing, workspace: string, membership: string) {
  await takeMember(c, workspace, membership)
  return c.systemIn(workspace).update('WorkspaceMembership', membership, { status: 'deactivated' })
}
