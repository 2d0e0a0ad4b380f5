import type { SearchOf } from '#common/core/search.ts'
import { isOpenSprint } from '#common/sprints/scrumRules.ts'
import { isTaskLeft } from '#common/tasks/taskStatusState.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { planReturned } from '#server/sprints/listCycles.ts'
import { changeTasks } from '#server/tasks/shared/changeTask.ts'

const all = { limit: 10_000 }

/** What still has to be done in a list that comes to another space waits in the backlog there: its sprint was one of elsewhere. */
export async function followLists(changes: Followed[], c: Changing) {
  for (const { id, action, workspaceId, parents } of changes)
    if (action === 'updated' && parents.length > 1) await leaveSprints(c, workspaceId, { list_id: id })
}

/** And so does what comes back from Deleted items after its sprint. */
export async function followReturned(id: string[], c: Changing) {
  await leaveSprints(c, c.caller.workspace, { id })
  await planReturned(id, c)
}

export async function followFolders(changes: Followed[], c: Changing) {
  for (const { id, action, workspaceId, parents } of changes) {
    if (action !== 'updated' || parents.length < 2) continue
    const lists = await c.systemIn(workspaceId).list('List', { query: { folder_id: id }, ...all })
    if (lists.length) await leaveSprints(c, workspaceId, { list_id: lists.map(list => list.id) })
  }
}

async function leaveSprints(c: Changing, workspaceId: string, some: SearchOf<'Task'>['query']) {
  const records = c.systemIn(workspaceId)
  const query = { ...some, is_completed: false }
  const tasks = await records.list('Task', { query, projection: 'task_list', ...all })
  const planned = tasks.filter(task => task.sprint_id && isTaskLeft(task))
  if (!planned.length) return
  const sprints = await records.list('Sprint', { query: { id: planned.map(task => task.sprint_id!) }, ...all })
  const open = new Map(sprints.filter(isOpenSprint).map(sprint => [sprint.id, sprint.space_id]))
  const strangers = planned.filter(task => open.get(task.sprint_id!) !== task.space_id)
  await changeTasks(c, strangers, () => ({ sprint_id: null }), true)
}
