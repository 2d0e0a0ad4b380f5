import type { LibraryKind } from '#common/documents/functions.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Belonging } from '#server/core/records/belonging.ts'

interface Surroundings extends Belonging {
  id: string
  author: string
  /** What it lies in. */
  location: (Belonging & { id: string; name: string }) | null
  /** Of a picture that is stored with us. */
  picture: string | null
  /** Neither it nor anything around it is closed to that. */
  downloadAllowed: boolean
}

const belonging = (row: string) =>
  ['home', 'partner', 'people', 'place', 'readers', 'circle'].map(column => `'${column}', ${row}.${column}`).join()

/** What decides what somebody may do with these items, whether or not they reach them. */
export const readSurroundings = ({ query }: Pick<Queries, 'query'>, workspace: string, ids: string[]) =>
  query<Surroundings>(
    `with recursive line as (
      select id container, id, parent, doc->'download_allowed' = 'false' closed from record
      where id in (select parent from record where id = any($2)) and kind in ('DocumentFolder', 'DocumentLibrary')
      union select container, record.id, record.parent, record.doc->'download_allowed' = 'false'
      from line join record on record.id = line.parent and record.kind in ('DocumentFolder', 'DocumentLibrary')
    ), closed as (select container from line group by container having bool_or(coalesce(closed, false)))
    select item.id, item.author, item.home, item.partner, item.people, item.place, item.readers, item.circle,
      case when around.id is not null
        then json_build_object('id', around.id, 'name', around.doc->>'name', ${belonging('around')}) end location,
      case when item.doc->>'mime_type' like 'image/%' then item.doc->>'file_key' end picture,
      item.doc->'download_allowed' is distinct from 'false' and closed.container is null "downloadAllowed"
    from record item left join record around on around.id = item.parent and around.kind in ('DocumentFolder', 'DocumentLibrary')
      left join closed on closed.container = item.parent
    where item.id = any($2) and item.home = $1 and item.kind in ('DocumentLibrary', 'DocumentFolder', 'DocumentEntry')`,
    [workspace, ids],
  )

/** Files that name one of these people or groups, and lie outside these places. */
export const findNamedFiles = (
  { query }: Pick<Queries, 'query'>,
  { workspace, principals }: { workspace: string; principals: readonly string[] },
  places: string[],
  most: number,
) =>
  query<{ id: string }>(
    `select item.id from record item join record around on around.id = item.parent
    where item.home = $1 and item.kind = 'DocumentEntry' and item.circle && $2 and around.place <> all($3)
    order by item.created desc limit $4`,
    [workspace, principals, places, most],
  )

interface Step extends Belonging {
  id: string
  kind: 'DocumentLibrary' | 'DocumentFolder'
  name: string
}

/** Whether a record keeps out the people of what it lies in. */
const closed = `coalesce(record.doc->'inherit_access' = 'false' or record.doc->'is_private' = 'true', false)`

/** A library or folder, after all that lies around it. */
export const readLine = ({ query }: Pick<Queries, 'query'>, workspace: string, id: string) =>
  query<Step>(
    `with recursive line as (
      select id, parent, 1 depth from record where id = $2 and home = $1 and kind in ('DocumentFolder', 'DocumentLibrary')
      union all select record.id, record.parent, depth + 1 from line
        join record on record.id = line.parent and record.kind in ('DocumentFolder', 'DocumentLibrary')
    ) select record.id, kind, doc->>'name' name, home, partner, people, place, readers, circle
    from line join record using (id) order by depth desc`,
    [workspace, id],
  )

/** These items, each also with all around it that hands its people on to it. */
export const readHeritage = ({ query }: Pick<Queries, 'query'>, workspace: string, ids: string[]) =>
  query<{ item: string; id: string; kind: LibraryKind }>(
    `with recursive line as (
      select id item, id, parent, kind, ${closed} closed from record
      where id = any($2) and home = $1 and kind in ('DocumentLibrary', 'DocumentFolder', 'DocumentEntry')
      union all select item, record.id, record.parent, record.kind, ${closed} from line
        join record on record.id = line.parent and record.kind in ('DocumentFolder', 'DocumentLibrary')
      where not line.closed
    ) select item, id, kind from line`,
    [workspace, ids],
  )

/** The folders around each of these items that keep out others. */
export const readClosedAround = ({ query }: Pick<Queries, 'query'>, workspace: string, ids: string[]) =>
  query<{ item: string; id: string }>(
    `with recursive line as (
      select id item, null id, parent, false closed from record
      where id = any($2) and home = $1 and kind in ('DocumentLibrary', 'DocumentFolder', 'DocumentEntry')
      union all select item, record.id, record.parent, ${closed} from line
        join record on record.id = line.parent and record.kind in ('DocumentFolder', 'DocumentLibrary')
    ) select item, id from line where closed`,
    [workspace, ids],
  )

/** How many levels of folders these are, with what lies in them. It counts no further than `most`. */
export async function readLevels({ query }: Pick<Queries, 'query'>, workspace: string, ids: string[], most: number) {
  const [row] = await query<{ levels: number }>(
    `with recursive inside as (
      select id, 1 level from record where id = any($2) and home = $1 and kind = 'DocumentFolder'
      union select record.id, level + 1 from inside
        join record on record.parent = inside.id and record.kind = 'DocumentFolder' where level < $3
    ) select coalesce(max(level), 0) levels from inside`,
    [workspace, ids, most],
  )
  return row!.levels
}
