import { readSharingRules } from '#server/admin/shared/workspaceRules.ts'
import type { Follower } from '#server/core/feature.ts'

/** Where nobody has said whether a new space is private, the rule of the workspace's owner does. */
export const closeNewSpaces: Follower = async (changes, c) => {
  for (const { id, action, workspaceId } of changes) {
    if (action !== 'created') continue
    const inside = c.systemIn(workspaceId)
    const { is_private, created_by, member_emails = [] } = await inside.get('Space', id)
    if (is_private !== undefined || !(await readSharingRules(c, workspaceId)).make_new_spaces_private) continue
    await inside.update('Space', id, { is_private: true, member_emails: [...new Set([created_by, ...member_emails])] })
  }
}
