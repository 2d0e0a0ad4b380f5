import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** Ends somebody's access at once. Their membership stays, so that their name stays on their work. */
export async function deactivateMember(c: Changing, workspace: string, membership: string) {
  const inside = c.systemIn(workspace)
  const { user_email } = await inside.get('WorkspaceMembership', membership)
  const { owner_email } = await inside.get('Workspace', workspace)
  if (user_email === owner_email) throw new Refusal(403, 'OWNER_STAYS', 'The owner of the workspace stays.')
  return inside.update('WorkspaceMembership', membership, { status: 'deactivated' })
}
