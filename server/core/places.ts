import { grantOf, type StoredGrant } from '#common/access/effectiveAccess.ts'
import { type Place, reachWithin } from '#common/access/reach.ts'
import type { Kind } from '#common/core/records.ts'
import type { Queries } from '#server/core/database.ts'

/**
 * All that has people of its own. A place can lie in what is none, as a task in another one. The channel of a team is the
 * team's, whoever has made it.
 */
export const readPlaces = ({ query }: Queries, workspace: string) =>
  query<Place>(
    `select record.id, nullif(coalesce(above.place, record.parent), record.id) parent, 
      case
        when record.kind = 'Space' then coalesce(record.doc->>'owner_email', record.author)
        when record.kind <> 'ChatChannel' or record.doc->>'type' <> 'TEAM' then record.author
      end creator,
      record.doc->'is_private' = 'true' "isPrivate", record.doc->'member_emails' members,
      record.doc->'denied_member_emails' denied, record.kind = 'ChatChannel' "isClosed",
      record.kind in ('Space', 'ChatChannel') and record.doc->'is_read_only' = 'true' "isReadOnly",
      record.kind = 'Space' and exists (
        select from record rules where rules.home = $1 and rules.kind = 'WorkspaceSecurity'
          and rules.doc->'advanced_permissions'->'admins_manage_private_spaces' = 'true'
      ) "admitsManagers"
    from record left join record above on above.id = record.parent where record.home = $1 and record.place = record.id`,
    [workspace],
  )

export async function readGrants({ query }: Queries, workspace: string) {
  const rows = await query<{ place: string; doc: StoredGrant }>(
    `select parent place, doc from record where home = $1 and kind in ('EntityAccess', 'ListOverride')`,
    [workspace],
  )
  return rows.map(({ place, doc }) => ({ ...grantOf({ ...doc, workspace_id: workspace }), place }))
}

/** The workspace in which a record lies. It says nothing about who may see it. */
export async function findHome({ query }: Queries, kind: Kind, id: string) {
  const [found] = await query<{ home: string | null }>(
    'select home from record where kind = $1 and id = $2 and people is null',
    [kind, id],
  )
  return found?.home
}

/** All that decides who reaches what in a workspace, worked out once for everybody. */
export async function readReach(queries: Queries, workspace: string) {
  const [places, grants] = await Promise.all([readPlaces(queries, workspace), readGrants(queries, workspace)])
  const around = new Map(places.map(({ id, parent }) => [id, parent]))
  const readOnly = new Set(places.flatMap(({ id, isReadOnly }) => (isReadOnly ? id : [])))
  function isLimited({ id, isClosed }: Place) {
    if (isClosed || !readOnly.size) return isClosed
    const passed = new Set<string>()
    let at: string | null | undefined = id
    while (at && !passed.has(at) && !readOnly.has(at)) at = around.get(passed.add(at) && at)
    return !!at && readOnly.has(at)
  }
  const closed = new Set(places.flatMap(place => (isLimited(place) ? place.id : [])))
  return { places, closed, around, reachOf: reachWithin(places, grants) }
}
