import type { Reading } from '#server/core/feature.ts'

const all = 10_000

/** The tasks of the other side that the caller has got without being named to it, by their ids. */
export async function findRoutedTasks(c: Reading) {
  const ids = await findRoutings(c, c.caller)
  if (!ids.length) return []
  const shared = await c.everywhere.list('SharedTask', { query: { id: ids, status: 'ASSIGNED' }, limit: all })
  return shared.map(({ task_id }) => task_id)
}

/** The same for somebody else in a workspace, by the workspaces in which these tasks lie. */
export async function findRoutedFor(c: Pick<Reading, 'systemIn'>, person: { email: string; workspace: string }) {
  const id = await findRoutings(c, person)
  if (!id.length) return []
  const interactions = await c
    .systemIn(person.workspace)
    .list('Interaction', { query: { status: 'ACTIVE' }, limit: all })
  const sides = [...new Set(interactions.map(({ sender_workspace_id }) => sender_workspace_id))]
  const found = await Promise.all(
    sides.map(async workspace => {
      const shared = await c.systemIn(workspace).list('SharedTask', { query: { id, status: 'ASSIGNED' }, limit: all })
      return { workspace, ids: shared.map(({ task_id }) => task_id) }
    }),
  )
  return found.filter(({ ids }) => ids.length)
}

async function findRoutings(c: Pick<Reading, 'systemIn'>, { email, workspace }: { email: string; workspace: string }) {
  const query = { assignee_email: email }
  const routings = await c.systemIn(workspace).list('SharedTaskRouting', { query, limit: all })
  return routings.map(({ shared_task_id }) => shared_task_id)
}
