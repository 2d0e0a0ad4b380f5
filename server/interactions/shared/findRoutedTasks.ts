import type { Reading } from '#server/core/feature.ts'

const all = 10_000

/** What the caller sees of the tasks of the other side that somebody here has got without being named to it. */
export async function findRouted(c: Reading, email: string) {
  const ids = await findRoutings(c, { email, workspace: c.caller.workspace })
  if (!ids.length) return []
  return c.everywhere.list('SharedTask', { query: { id: ids, status: 'ASSIGNED' }, limit: all })
}

/** Those that the caller has got, by their ids. */
export const findRoutedTasks = async (c: Reading) => (await findRouted(c, c.caller.email)).map(({ task_id }) => task_id)

/** Those that somebody has got in a workspace, by the workspaces in which these tasks lie. */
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
