import type { Queries } from '#server/core/database/database.ts'
import type { Belonging } from '#server/core/records/belonging.ts'

/** What holds others, and what lies in these and can have people of its own. */
const holders = ['Space', 'Folder', 'List', 'DocFolder', 'DocumentLibrary', 'DocumentFolder']
const items = ['Doc', 'Canvas', 'DocumentEntry']

export interface Within extends Belonging {
  id: string
  kind: string
  parent: string | null
  name: string
  author: string
  members: string[]
  /** It has people of its own, instead of those of what is around it. */
  isPrivate: boolean
}

/** All places and folders in this one, and with them the documents, boards and files that are private. */
export const findWithin = ({ query }: Queries, place: string) =>
  query<Within>(
    `with recursive around as (
      select id from record where id = $1
      union select record.id from around join record on parent = around.id and record.kind = any($2)
    )
    select record.id, kind, parent, coalesce(doc->>'name', doc->>'title', '') as name, author,
      home, partner, people, place, readers, circle,
      coalesce(doc->'member_emails', '[]') || coalesce(doc->'direct_member_emails', '[]') members,
      coalesce(doc->'is_private' = 'true' or doc->'inherit_access' = 'false', false) "isPrivate"
    from record join around on record.parent = around.id
    where kind = any($2) or kind = any($3) and circle is not null
    order by created`,
    [place, holders, items],
  )
