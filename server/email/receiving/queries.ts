import type { Queries } from '#server/core/database/database.ts'
import { instantSql } from '#server/core/records/conditions.ts'

/** The copies that are known in a folder: the mail of each, when that had come, and whether it is unread there. */
export async function findCopies({ query }: Pick<Queries, 'query'>, connectionId: string, folderId: string) {
  const rows = await query<{ id: string; created: string; copy: string; isUnread: boolean }>(
    `select id, created, substring(copy from 10) copy, keys @> array['unreadIn:' || $2] "isUnread" from record, unnest(keys) copy
    where parent = $1 and kind = 'RetrievedMessage' and keys @> array['folderIds:' || $2]
      and starts_with(copy, 'copyKeys:' || $2 || ' ')`,
    [connectionId, folderId],
  )
  return rows.map(({ id, created, copy, isUnread }) => {
    const [, uidValidity = '', uid] = copy.split(' ')
    return { id, created, isUnread, uidValidity, uid: Number(uid) }
  })
}

/** Mailboxes that are to be received by now, in all workspaces. None waits for a day, unless the clock was ahead when it was looked at. */
export const findDueMailboxes = ({ query }: Pick<Queries, 'query'>) =>
  query<{ workspace: string; connectionId: string }>(
    `select home workspace, parent "connectionId" from record
    where kind = 'MailboxReceiving' and doc->'enabled' = 'true' and doc->>'state' <> 'PAUSED'
      and coalesce(doc->>'nextDueAt', '') not between ${instantSql('now()')} and ${instantSql("(now() + interval '1 day')")}
      and not exists (select from home where home.id = record.home and suspended is not null)`,
  )
