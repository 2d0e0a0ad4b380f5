import { ownStatuses, scopeStatusesToLists, type StatusScope } from '#common/tasks/statusWorkflow.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

interface Place {
  id: string
  space_id: string
}

/**
 * Gives the copy of a space, a folder or a list the statuses, priorities and tags that the first has itself. `lists` are those
 * in the copy of a folder.
 */
export async function copyWorkflow(
  c: Changing,
  type: StatusScope['type'],
  from: Place,
  to: Place,
  lists: string[] = type === 'list' ? [to.id] : [],
) {
  const { statuses, tags } = await c.asSystem.get('Space', from.space_id)
  const own = ownStatuses(statuses, { type, id: from.id })
  if (own.length && (type === 'space' || lists.length))
    await c.asSystem.update('Space', to.space_id, space => ({
      statuses: scopeStatusesToLists(space.statuses ?? [], own, lists, { type, id: to.id }),
      status_workflow_revision: (space.status_workflow_revision ?? 0) + 1,
    }))
  if (type === 'folder') return
  const ownTags = type === 'space' ? tags : (await c.asSystem.get('List', from.id)).tags
  if (ownTags) await c.asSystem.update(type === 'space' ? 'Space' : 'List', to.id, { tags: ownTags })
  const [priorities] = await c.asSystem.list('PriorityWorkflow', { query: { scope_id: from.id } })
  if (priorities)
    await c.asSystem.create('PriorityWorkflow', {
      id: fixedId('priorities', to.id),
      scope_type: type,
      scope_id: to.id,
      priorities: priorities.priorities,
    })
}
