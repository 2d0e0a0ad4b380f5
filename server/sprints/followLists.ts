import { isLeft, isOpenSprint } from '#common/sprints/scrumRules.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { changeTasks } from '#server/tasks/shared/changeTask.ts'

const all = { limit: 10_000 }

/**
 * What still has to be done in a list that comes to another space, or back from where deleted things lie, waits in the backlog
 * there: its sprint was one of elsewhere, or may be over.
 */
export async function followLists(changes: Followed[], c: Changing) {
  for (const { id, action, workspaceId, parents, movesPlace } of changes)
    if (action === 'updated' && (parents.length > 1 || movesPlace)) await leaveSprints(c, workspaceId, [id])
}

export async function followFolders(changes: Followed[], c: Changing) {
  for (const { id, action, workspaceId, parents, movesPlace } of changes) {
    if (action !== 'updated' || (parents.length < 2 && !movesPlace)) continue
    const lists = await c.systemIn(workspaceId).list('List', { query: { folder_id: id }, ...all })
    await leaveSprints(
      c,
      workspaceId,
      lists.map(list => list.id),
    )
  }
}

async function leaveSprints(c: Changing, workspaceId: string, list_id: string[]) {
  if (!list_id.length) return
  const records = c.systemIn(workspaceId)
  const tasks = await records.list('Task', { query: { list_id, is_completed: false }, projection: 'task_list', ...all })
  const planned = tasks.filter(task => task.sprint_id && isLeft(task))
  if (!planned.length) return
  const sprints = await records.list('Sprint', { query: { id: planned.map(task => task.sprint_id!) }, ...all })
  const open = new Map(sprints.filter(isOpenSprint).map(sprint => [sprint.id, sprint.space_id]))
  const strangers = planned.filter(task => open.get(task.sprint_id!) !== task.space_id)
  await changeTasks(c, strangers, () => ({ sprint_id: null }), true)
}
