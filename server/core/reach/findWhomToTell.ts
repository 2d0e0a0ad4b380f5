import type { Changing } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'

/**
 * Who hears of what somebody has left behind who is gone: whoever makes this change, or else the owner of the workspace. They are told
 * only of what they see themselves, since what only the one who has left could see is no concern of others.
 */
export async function findWhomToTell(gone: string, c: Changing) {
  const { email, workspace } = c.caller
  const { owner_email } = await c.asSystem.get('Workspace', workspace)
  const { find } = await openColleagues(c.queries, workspace)
  return (email !== gone && (await find(email))) || (await find(owner_email))
}
