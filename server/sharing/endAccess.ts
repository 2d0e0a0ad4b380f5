import type { Follower } from '#server/core/feature.ts'
import { closeTo } from '#server/core/reach/closeTo.ts'

const without = (emails: string[] | undefined, email: string) => emails?.filter(each => each !== email)
const all = { limit: 100_000 }

/** Whoever was removed comes back to nothing that was theirs by a team or by their name. */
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
    await closeTo([email], workspaceId, inside, c.queries)
  }
}
