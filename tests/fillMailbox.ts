import type { Queries } from '#server/core/database/database.ts'

/**
 * A mailbox of Ada, and of Bea if it is shared, with so many mails: one every ten minutes, the last a minute ago. Every seventh is
 * unread, and every tenth lies in the archive. Their ids are `<mailbox>-1` and so on, the oldest first.
 */
export async function fillMailbox({ query }: Queries, mailbox: string, mails: number, people = ['ada']) {
  const insert = 'insert into record (kind, id, home, parent, place, author, created, doc, series, keys, words)'
  await query(
    `${insert} values ('MailboxConnection', $1, 'workspace', 'workspace', $1, 'ada@example.com', now(), $2, null, null, null)`,
    [
      mailbox,
      JSON.stringify({
        name: mailbox,
        address: `${mailbox}@example.com`,
        kind: people.length > 1 ? 'SHARED' : 'PERSONAL',
        provider: 'SERVER',
        revision: 1,
        allowedUserIds: people,
      }),
    ],
  )
  await query(
    `${insert} select 'MailFolder', $1 || '-' || lower(name), 'workspace', $1, $1, 'ada@example.com', now(),
      jsonb_build_object('connectionId', $1::text, 'path', name, 'name', name, 'selectable', true, 'specialUse', upper(name),
        'connectionRevision', 1, 'observationRevision', 1, 'observedAt', '2026-01-01T00:00:00Z'), null, null, null
    from unnest(array['Inbox', 'Archive', 'Junk', 'Trash']) name`,
    [mailbox],
  )
  // Each text has twenty of two thousand words, some of them far more often than others. None looks like the number of a letter.
  await query(
    `${insert} select 'RetrievedMessage', mail.id, 'workspace', $1, $1, 'ada@example.com', received,
      jsonb_build_object('connectionId', $1::text, 'size', 2000, 'threadId', mail.id, 'identity', mail.id, 'searchText', text,
        'parsed', jsonb_build_object('from', jsonb_build_array(jsonb_build_object('name', sender, 'address', lower(left(sender, 3)) || '@example.com')),
          'to', '[]'::jsonb, 'cc', '[]'::jsonb, 'replyTo', '[]'::jsonb, 'subject', 'Letter ' || n, 'text', text, 'date', null,
          'attachments', '[]'::jsonb, 'references', '[]'::jsonb, 'review', '[]'::jsonb),
        'locations', jsonb_build_array(jsonb_build_object('kind', 'ORIGINAL', 'id', mail.id, 'observationRevision', 1, 'folderId', folder,
          'path', 'INBOX', 'uidValidity', '1', 'uid', n, 'seen', n % 7 > 0, 'flagged', false, 'answered', false)),
        'folderIds', jsonb_build_array(folder), 'unreadIn', case when n % 7 > 0 then '[]' else jsonb_build_array(folder) end),
      mail.id, array['folderIds:' || folder, 'identity:' || mail.id] || case when n % 7 > 0 then array[]::text[] else array['unreadIn:' || folder] end,
      concat(' letter ', n, E' \\n ', lower(sender), ' ', text, ' ')
    from generate_series(1, $2::int) n,
      lateral (select $1 || '-' || n id, now() - ($2 - n) * interval '10 minutes' - interval '1 minute' received,
        $1 || case when n % 10 = 0 then '-archive' else '-inbox' end folder,
        (array['Henrik Lund', 'Elif Demir', 'Reza Tehrani', 'Maya Collins', 'نگار صالحی'])[n % 5 + 1] sender) mail,
      lateral (select string_agg('w' || left(md5(floor(power(random(), 3) * 2000)::text), 6), ' ') text from generate_series(1, 20) where n > 0) words`,
    [mailbox, mails],
  )
  await query(`update home set access = access + 1 where id = 'workspace'`)
}
