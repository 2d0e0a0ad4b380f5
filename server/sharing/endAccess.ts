import { principalKey } from '#common/access/principals.ts'
import type { Follower } from '#server/core/feature.ts'
import { findNaming } from '#server/sharing/queries.ts'

const without = (emails: string[] | undefined, email: string) => emails?.filter(each => each !== email)
const all = { limit: 100_000 }

/**
 * Whoever was removed comes back to nothing that was theirs by a team or by their name: that is shared with them anew. What they were kept
 * out of stays closed to them.
 */
export const endAccess: Follower = async (changes, c) => {
  for (const { id, workspaceId, changed } of changes) {
    if ((changed as { status?: { to: unknown } }).status?.to !== 'deactivated') continue
    const inside = c.systemIn(workspaceId)
    const { user_email: email } = await inside.get('WorkspaceMembership', id)
    for (const team of await inside.list('Team', { query: { member_emails: email }, ...all }))
      // What a partner says of its people stands in the terms with them.
      if (!team.interaction_id)
        await inside.update('Team', team.id, ({ member_emails, leader_emails }) => ({
          member_emails: member_emails.filter(each => each !== email),
          leader_emails: without(leader_emails, email),
        }))

    const named = {
      query: { principal_type: 'USER', principal_id: principalKey('USER', email).slice(5) },
      ...all,
    } as const
    for (const { id, access_level } of await inside.list('EntityAccess', named))
      if (!['DENY', 'NONE'].includes(access_level)) await inside.remove('EntityAccess', id)
    for (const { id, override_type } of await inside.list('ListOverride', named))
      if (override_type === 'ALLOW') await inside.remove('ListOverride', id)
    for (const { kind, id } of await findNaming(c.queries, workspaceId, email))
      await inside.update(kind, id, ({ member_emails, direct_member_emails }) => ({
        member_emails: without(member_emails, email),
        ...(direct_member_emails && { direct_member_emails: without(direct_member_emails, email) }),
      }))
  }
}
