import { taskReaders } from '#common/access/sharing.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { findLeavers } from '#server/core/reach/findLeavers.ts'
import { type Belonging, mayReach } from '#server/core/records/belonging.ts'
import { findFollowers } from '#server/sharing/queries.ts'
import { changesReaders } from '#server/sharing/shared/changesReaders.ts'
import { changeTasks } from '#server/tasks/shared/changeTask.ts'

const all = { limit: 100_000 }

/**
 * Whoever follows a task reads it, and a single comment makes people follow. So those who are taken out of a place stop following what
 * lies there, but for what something else opens to them. Without `emails` this is about everybody.
 */
async function endFollowing(c: Changing, places: string[], emails?: string[]) {
  const { workspace } = c.caller
  const found = places.length ? await findFollowers(c.queries, workspace, places, emails) : []
  if (!found.length) return
  const { find } = await openColleagues(c.queries, workspace)
  for (const { email, lists } of found) {
    const person = await find(email)
    const closed = lists.filter(id => !person?.reach.has(id))
    if (!person || !closed.length) continue
    const followed = await c.asSystem.list('Task', { query: { list_id: closed, followers: email as never }, ...all })
    await changeTasks(
      c,
      followed,
      async task => {
        const followers = (task.followers ?? []).filter(each => each !== email)
        const row = (await c.asSystem.check('Task', task.id, 'VIEW')) as Belonging
        return mayReach(person, { ...row, readers: taskReaders({ ...task, followers }) }, 'VIEW') ? {} : { followers }
      },
      true,
    )
  }
}

/** A place that is there for others than before, or lies elsewhere. */
export const followPlace: Follower<'Space' | 'Folder' | 'List'> = (changes, c) =>
  endFollowing(
    c,
    changes.filter(changesReaders).map(({ id }) => id),
  )

/** What was granted or denied on one. */
export const followGrant: Follower<'EntityAccess' | 'ListOverride'> = (changes, c) =>
  endFollowing(
    c,
    changes.flatMap(({ parents }) => parents),
  )

/** Whoever leaves a team leaves what it opens. Of one that is gone, nobody knows any more who was in it. */
export const followTeam: Follower<'Team'> = async (changes, c) => {
  const left = changes.flatMap(({ changed: { member_emails } }) =>
    (member_emails?.from ?? []).filter(email => !member_emails?.to?.includes(email)),
  )
  const isGone = changes.some(({ action }) => action === 'deleted')
  if (isGone || left.length) await endFollowing(c, [c.caller.workspace], isGone ? undefined : left)
}

/** Whoever is removed from the workspace may still reach it as one of a partner's people. */
export const followLeavers: Follower<'WorkspaceMembership'> = async (changes, c) => {
  const left = await findLeavers(changes, c)
  if (left.length)
    await endFollowing(
      c,
      [c.caller.workspace],
      left.map(({ user_email }) => user_email),
    )
}
