import type { SuspendedWorkspace } from '#common/platform/functions.ts'
import type { Queries } from '#server/core/database/database.ts'
import { Refusal } from '#server/core/errors.ts'
import { noteReopened } from '#server/core/jobs/outages.ts'
import { storeEvents } from '#server/core/live/events.ts'
import { everyone, findPartnerWorkspaces } from '#server/core/reach/people.ts'

/**
 * Closes a workspace to its people and programs, or opens it again. What lies in it stays as it is: `findPeople` knows nobody
 * there meanwhile, and no regular job goes through it. They read the reason.
 */
export async function setSuspended(queries: Queries, workspace: string, isSuspended: boolean, reason = '') {
  if (!isSuspended) await noteReopened(queries, workspace)
  await queries.query(
    `insert into home (id, access, suspended, suspension_reason) values ($1, 0, $2, $3)
    on conflict (id) do update set suspended = $2, suspension_reason = $3`,
    [workspace, isSuspended ? new Date() : null, reason],
  )
  // Its people may be elsewhere just now, and miss it there. What partners share with it closes and opens too.
  const members = await queries.query<{ readers: string[] }>(
    `select readers from record where home = $1 and kind = 'WorkspaceMembership' and readers is not null`,
    [workspace],
  )
  const readers = [everyone, ...members.flatMap(({ readers }) => readers)]
  const revision = new Date().toISOString()
  const changes = [workspace, ...(await findPartnerWorkspaces(queries, workspace))].map(id => {
    const where = { home: id, place: id, readers: id === workspace ? readers : [everyone] }
    const notice = { entity: 'Workspace', action: 'updated', id, workspaceId: id, revision } as const
    return { ...notice, ...where, before: where, read: 'VIEW', changesAccess: true } as const
  })
  await storeEvents(queries.query, changes)
  await queries.query('notify event') // rare enough to do it right here
}

export const isSuspended = async ({ query }: Queries, workspace: string) =>
  (await query('select from home where id = $1 and suspended is not null', [workspace])).length > 0

/** Those workspaces of a person that are closed to them. */
export const findSuspended = ({ query }: Queries, account: string) =>
  query<SuspendedWorkspace>(
    `select workspace.id, workspace.doc->>'name' name, coalesce(suspension_reason, '') reason from record membership
    join home on home.id = membership.home and suspended is not null
    join record workspace on workspace.id = home.id and workspace.kind = 'Workspace'
    where membership.kind = 'WorkspaceMembership' and membership.keys @> array['user_id:' || $1]
      and membership.doc->>'status' = 'active' order by name`,
    [account],
  )

/** Tells a person of the workspace why it is closed. Others hear no more than that it is not theirs. */
export async function refuseSuspended(queries: Queries, account: string, workspace: string) {
  if ((await findSuspended(queries, account)).some(({ id }) => id === workspace))
    throw new Refusal(403, 'WORKSPACE_SUSPENDED', 'This workspace is suspended. Nothing in it is lost.')
}
