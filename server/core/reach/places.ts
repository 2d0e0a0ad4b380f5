import { type Circle, placesOf } from '#common/access/circle.ts'
import { grantOf, type StoredGrant } from '#common/access/effectiveAccess.ts'
import { principalKey } from '#common/access/principals.ts'
import { type Grant, isForSome, type Place, reachWithin } from '#common/access/reach.ts'
import type { Kind } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'
import { only } from '#server/core/reach/people.ts'
import type { WholeRow } from '#server/core/records/reader.ts'

/** More than a hundred addresses. */
const LONG_BYTES = 4000

/**
 * The addresses that a place names. Anybody can write down a million made-up ones, so of a long list only those are read behind
 * which somebody can stand: who has an account, or is in a team, as the people of partners are. Whoever gets an account later is in
 * no workspace yet, and when they join one, or come into a team, its places are read afresh.
 */
const addressesIn = (field: string) => {
  const list = `record.doc->'${field}'`
  return `case when jsonb_typeof(${list}) = 'array' then
    case when pg_column_size(${list}) < ${LONG_BYTES} then ${list} else to_jsonb(array(
      select name from jsonb_array_elements_text(${list}) name where exists (select from account where email = name)
        or name in (select jsonb_array_elements_text(doc->'member_emails') from record where home = $1 and kind = 'Team')
    )) end
  end`
}

/**
 * All places. The channel of a team is the
 * team's, whoever has made it, and a mailbox its people's.
 */
export const readPlaces = ({ query }: Queries, workspace: string) =>
  query<Place>(
    `select record.id, nullif(coalesce(above.place, record.parent), record.id) parent, 
      case
        when record.kind = 'Space' then coalesce(record.doc->>'owner_email', record.author)
        when record.kind = 'MailboxConnection' then null
        when record.kind <> 'ChatChannel' or record.doc->>'type' <> 'TEAM' then record.author
      end creator,
      record.doc->'is_private' = 'true' or record.kind = 'MailboxConnection' "isPrivate", ${addressesIn('member_emails')} members,
      ${addressesIn('denied_member_emails')} denied,
      case when record.doc->'inherit_access' = 'false' then 'NONE' else 'MANAGE' end others, record.kind in ('ChatChannel', 'MailboxConnection') "isClosed",
      case when record.kind = 'MailboxConnection' then 'email.read' end asks,
      record.kind in ('Space', 'ChatChannel') and record.doc->'is_read_only' = 'true' "isReadOnly",
      record.kind = 'Space' and exists (
        select from record rules where rules.home = $1 and rules.kind = 'WorkspaceSecurity'
          and rules.doc->'advanced_permissions'->'admins_manage_private_spaces' = 'true'
      ) "admitsManagers"
    from record left join record above on above.id = record.parent where record.home = $1 and record.place = record.id`,
    [workspace],
  )

/** What is granted in them. What is granted on one record alone stands in that. */
export async function readGrants({ query }: Queries, workspace: string) {
  const [rows, mailboxes] = await Promise.all([
    query<{ place: string; doc: StoredGrant }>(
      `select granted.parent place, granted.doc from record place join record granted on granted.parent = place.id
        and granted.kind in ('EntityAccess', 'ListOverride')
      where place.home = $1 and place.place = place.id`,
      [workspace],
    ),
    query<{ place: string; users: string[] | null; teams: string[] | null }>(
      `select id place, doc->'allowedUserIds' users, doc->'allowedTeamIds' teams from record
      where home = $1 and kind = 'MailboxConnection' and place = id`,
      [workspace],
    ),
  ])
  return [
    ...rows.map(({ place, doc }) => ({ ...grantOf({ ...doc, workspace_id: workspace }), place })),
    ...mailboxes.flatMap(({ place, users, teams }) =>
      // By their accounts: so a mailbox also has people who are there for e-mail only.
      [...(users ?? []).map(only), ...(teams ?? []).map(team => principalKey('TEAM', team))].map(
        (principal): Grant => ({ place, principal, level: 'EDIT' }),
      ),
    ),
  ]
}

/**
 * All that has people of its own around a record, from the workspace inwards, and what is granted there. The record itself comes
 * last, whether or not it has any.
 */
export async function readLine(queries: Queries, workspace: string, { id, place }: Pick<WholeRow, 'id' | 'place'>) {
  const [places, placeGrants, records] = await Promise.all([
    readPlaces(queries, workspace),
    readGrants(queries, workspace),
    queries.query<{ id: string; circle: Circle | null }>(
      `with recursive line as (
        select id, parent, circle, 1 depth from record where id = $1 and place is distinct from id
        union all select record.id, record.parent, record.circle, depth + 1 from line join record on record.id = line.parent
          where record.place = $2 and record.id <> $2 and depth < 1000
      ) select id, circle from line order by depth desc`,
      [id, place],
    ),
  ])
  const known = new Map(places.map(each => [each.id, each]))
  const line: Place[] = []
  for (let at = known.get(place ?? ''); at; at = known.get(at.parent ?? '')) line.unshift(at)
  const ids = new Set(line.map(each => each.id))
  const grants = placeGrants.filter(grant => ids.has(grant.place))
  let size = 0
  for (const record of records) {
    const parent = line.at(-1)?.id ?? place
    const [own] = placesOf(record.circle?.slice(size) ?? [])
    size = record.circle?.length ?? 0
    line.push({ ...own?.place, id: record.id, parent })
    for (const grant of own?.grants ?? []) grants.push({ ...grant, place: record.id })
  }
  return { line, grants }
}

/** The workspace in which a record of one of these kinds lies. It says nothing about who may see it. */
export async function findHome({ query }: Queries, kinds: readonly Kind[], id: string) {
  const [found] = await query<{ home: string; kind: Kind }>(
    'select home, kind from record where kind = any($1) and id = $2 and people is null and home is not null',
    [kinds, id],
  )
  return found
}

/** All that decides who reaches what in a workspace, worked out once for everybody. */
export async function readReach(queries: Queries, workspace: string) {
  const [places, grants] = await Promise.all([readPlaces(queries, workspace), readGrants(queries, workspace)])
  const around = new Map(places.map(({ id, parent }) => [id, parent]))
  /** Those places of which this is true, and all that lie in them. `isLost`: also what is left of deleted ones. */
  function findWithin(isMarked: (place: Place) => unknown, isLost = false) {
    const marked = new Set(places.flatMap(place => (isMarked(place) ? place.id : [])))
    const isWithin = (id: string | null, passed = new Set<string>()): boolean => {
      if (id === null || passed.has(id)) return false
      const above = around.get(id)
      return marked.has(id) || (above === undefined ? isLost : isWithin(above, passed.add(id)))
    }
    return marked.size || isLost ? new Set(places.flatMap(({ id }) => (isWithin(id) ? id : []))) : marked
  }
  const readOnly = findWithin(({ isReadOnly }) => isReadOnly)
  const closed = new Set([...readOnly, ...places.flatMap(({ id, isClosed }) => (isClosed ? id : []))])
  const sheltered = findWithin(isForSome, true)
  return { places, surroundings: { around, closed, sheltered, readOnly }, reachOf: reachWithin(places, grants) }
}
