import { canDoMore } from '#common/workspaces/canDoMore.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPerson } from '#server/core/reach/people.ts'
import { personMayMore } from '#server/workspaces/errors.ts'

/** Somebody's membership, if they can do no more than the caller: nobody takes from them what the caller does not have. */
export async function checkMember(c: Changing, workspace: string, id: string) {
  const membership = await c.systemIn(workspace).get('WorkspaceMembership', id)
  const person = await findPerson(c.queries, membership.user_id, workspace)
  if (person && canDoMore(person, c.caller)) throw personMayMore()
  return membership
}
