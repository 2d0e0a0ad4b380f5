/*
 * Fills a test database with large, repeatable amounts of records by plain SQL, where
 * `generate_series` makes the rows inside Postgres and no record travels from here. Ids are a
 * fixed prefix and a running number, and this is how later inserts find earlier records without
 * asking for them. `fillDatabase` lays the ground of spaces, lists and tasks. `fillPlans`,
 * `fillCalendar` and `shareTasks` change tasks that are already there, and `fillInbox` hangs its
 * comments on them, so they need it first. What varies mostly comes from remainders of the running
 * number, so a record's values can be worked out from its id. `bareList` and `bareUpdate` fill
 * nothing: they are the least database work for reading a list and for renaming one.
 */
import { QUOTE } from '#common/inbox/quotes.ts'
import type { Database, Queries } from '#server/core/database/database.ts'
import { storeEvents } from '#server/core/live/events.ts'

/**
 * 200,000 tasks of 1 kB in 50 spaces and 1,000 lists. A quarter of the lists is private, and the first has 10,000. `count`
 * may make less of the tasks and of what belongs to them.
 */
export async function fillDatabase({ query }: Queries, count: (all: number) => number) {
  // The order of the columns is a contract with each `select` below, as Postgres matches them by
  // position and not by name. For tasks, `replace` puts three more columns behind `doc`, so their
  // values have to follow the document in that same order.
  const insert = 'insert into record (kind, id, home, parent, place, author, created, doc)'
  // Stands for author and created. The `n` is that of whichever query the text is put into, so a
  // higher number is older: task-1 is a minute old and task-60 an hour.
  const rest = `'ada@example.com', now() - n * interval '1 minute'`
  // A space is its own place, while its parent is the workspace. Lists do the same below, but
  // tasks have their list as both parent and place.
  await query(
    `${insert} select 'Space', 'space-' || n, 'workspace', 'workspace', 'space-' || n, ${rest},
      jsonb_build_object('name', 'Space ' || n) from generate_series(1, 50) n`,
  )
  // The space is `n % 50 + 1`, which gives each space 20 lists: list-1 and list-51 both fall into
  // space-2, which `fillPlans` relies on. Every fourth list is private, such as list-4, and list-1
  // is not.
  await query(
    `${insert} select 'List', 'list-' || n, 'workspace', space, 'list-' || n, ${rest},
      jsonb_build_object('name', 'List ' || n, 'space_id', space, 'is_private', n % 4 = 0)
    from generate_series(1, 1000) n, concat('space-', n % 50 + 1) space`,
  )
  // Each text has twenty of two thousand words, some of them far more often than others.
  await query(
    `${insert.replace('doc', 'doc, series, open, words')} select 'Task', 'task-' || n, 'workspace', list, list, ${rest},
      jsonb_build_object('title', 'Task ' || n, 'status', 'todo', 'is_archived', false, 'list_id', list, 'description', repeat(text || '. ', 6),
        'custom_fields_values', jsonb_build_object('for', 'Customer')), list, n % 3 > 0, concat(' task ', n, E' \\n ', text, ' customer ')
    from generate_series(1, ${count(200_000)}) n, concat('list-', case when n % 20 = 0 then 1 else n % 1000 + 1 end) list,
      lateral (select string_agg(left(md5(floor(power(random(), 3) * 2000)::text), 7), ' ') text
        from generate_series(1, 20) where n > 0) words`,
  )
  // task-20 lies in list-1 because each task whose number divides by 20 goes there; the others go
  // to list `n % 1000 + 1`, such as task-50 to list-51. If that rule changes, this pair must
  // change with it, for nothing checks that the task really lies in the place given here.
  await fillHistory({ query }, 'task-20', 'list-1', count(500))
  // Gives the planner statistics on the new rows, without which it would choose its plans by
  // outdated guesses. Postgres refuses a vacuum within a transaction block, so `query` must not
  // belong to an open transaction.
  await query('vacuum analyze')
}

/** So many comments on a task, and as many changes of it, by two people in turns. */
export async function fillHistory({ query }: Pick<Queries, 'query'>, task: string, place: string, entries: number) {
  const insert = 'insert into record (kind, id, home, parent, place, author, created, doc)'
  // The last entry is from now and each earlier one 40 minutes older: of 500, the first is 499 *
  // 40 minutes old, almost 14 days. `who` comes from `people`, so both texts have to be used in
  // the same query.
  const told = `'workspace', $1, $2, who, now() - ($3 - n) * interval '40 minutes'`
  // Whole division makes the turns three entries long: 1 and 2 are Ada's, 3 to 5 Bea's, 6 to 8
  // Ada's again. SQL arrays start at 1, hence the `+ 1`.
  const people = `lateral (select (array['ada', 'bea'])[n / 3 % 2 + 1] || '@example.com' who) person`
  await query(
    `${insert} select 'Comment', 'comment-' || n, ${told}, jsonb_build_object('task_id', $1::text, 'client_request_id',
      'comment-' || n, 'body_rich', 'Comment ' || n || repeat(' and some more words', n % 7))
    from generate_series(1, $3) n, ${people}`,
    [task, place, entries],
  )
  // Uses the same numbers, times and people as the comments, so change n stands at the same
  // distance from the newest entry as comment n and has the same author.
  await query(
    `${insert} select 'ActivityLog', 'change-' || n, ${told}, jsonb_build_object('task_id', $1::text, 'action',
      'task.updated', 'user_email', who, 'field', 'priority', 'from', 'low', 'to', 'high')
    from generate_series(1, $3) n, ${people}`,
    [task, place, entries],
  )
}

/** What the database does by itself for a list of 500 tasks. */
export const bareList = `select id, created, doc from record where parent = 'list-1' and kind = 'Task'
  order by created desc, id desc limit 500`

/** A bare transaction that stores the same as a new name for a list: the record, and what others hear of it. */
export const bareUpdate = ({ transaction }: Database, id: string, patch: { name: string }) =>
  transaction(
    async ({ send }) =>
      send('update record set doc = doc || $2, words = $3, revision = now(), updated = now() where id = $1', [
        id,
        JSON.stringify(patch),
        ` ${patch.name.toLowerCase()} `,
      ]),
    ({ send }) => {
      // A list is its own place, so `place` is its id. The same object serves as where the list is
      // now and, in `before`, as where it was: a new name moves nothing, which agrees with
      // `changesAccess: false`.
      const where = { home: 'workspace', place: id, readers: null }
      const notice = { entity: 'List', action: 'updated', id, revision: new Date().toISOString() } as const
      const change = { ...notice, ...where, workspaceId: 'workspace', before: where, read: 'VIEW' } as const
      return storeEvents(send, [{ ...change, changesAccess: false }])
    },
  )

/**
 * So many channels with 50 messages each, of which Ada has read all, and the channel "long" with many more. Bea writes them, and
 * some of them are long.
 */
export async function fillConversations({ query }: Queries, channels: number, messages: number) {
  const insert = 'insert into record (kind, id, home, parent, place, author, created, doc, keys, words)'
  // The series starts at 0 for the channel "long", so there is one channel more than `channels`.
  // Number 7 becomes talk-7, named "Talk 0007", with 50 messages. The last message's number, id
  // and time are written here before that message exists, and the insert of messages has to arrive
  // at the same ones.
  await query(
    `${insert} select 'ChatChannel', id, 'workspace', 'workspace', 'workspace', 'ada@example.com', now() - interval '1 year',
      jsonb_build_object('type', 'GROUP', 'name', name, 'last_message_number', size, 'last_message_id', id || '-' || size,
        'last_message_at', to_char(at, 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'), 'last_message_sender', 'bea@example.com',
        'last_message_preview', 'Message ' || size), null, concat(' ', lower(name), ' ')
    from generate_series(0, $1::int) n,
      lateral (select case n when 0 then 'long' else 'talk-' || n end id, case n when 0 then 'Long talk' else to_char(n, '"Talk "FM0000') end name,
        case n when 0 then $2::int else 50 end size, (now() - n * interval '1 minute') at time zone 'utc' at) talk`,
    [channels, messages],
  )
  // Reads the channels back from the table, so it must follow their insert. The number read is
  // copied from the channel's last number, which leaves nothing unread. `->` keeps it a JSON
  // number, where `->>` would make it text.
  await query(
    `insert into record (kind, id, home, people, parent, place, author, doc, keys)
    select 'ChatReadState', 'read-' || id, null, array['ada'], id, null, 'ada@example.com',
      jsonb_build_object('channel_id', id, 'read_number', doc->'last_message_number', 'last_read_message_id',
        doc->'last_message_id', 'last_read_at', doc->'last_message_at'), null
    from record where kind = 'ChatChannel' and (id = 'long' or id like 'talk-%')`,
  )
  // Counts back from the channel's last message: in a channel of 50, message 50 has exactly the
  // time in `last_message_at` and message 1 is 49 minutes older. Its id, such as talk-7-50, is the
  // one that the channel and the read state already name.
  await query(
    `${insert} select 'ChatMessage', channel.id || '-' || n, 'workspace', channel.id, 'workspace', 'bea@example.com',
      (channel.doc->>'last_message_at')::timestamptz - (size - n) * interval '1 minute',
      jsonb_build_object('channel_id', channel.id, 'sender_id', who || '@example.com', 'number', n, 'client_request_id',
        channel.id || '-' || n, 'body_rich', text, 'body_text', text), array['client_request_id:' || channel.id || '-' || n],
      concat(' ', lower(text), ' ')
    from record channel, lateral (select (channel.doc->>'last_message_number')::int size) sized, generate_series(1, size) n,
      lateral (select (array['ada', 'bea'])[n / 3 % 2 + 1] who, 'Message ' || n || repeat(' and some more words', n % 7) text) said
    where kind = 'ChatChannel' and (channel.id = 'long' or channel.id like 'talk-%')`,
  )
  await query('vacuum analyze')
}

/** So many notifications for Ada, each of a comment on another task. Every tenth waits until next year, and a fiftieth is unread. */
export async function fillInbox({ query }: Pick<Queries, 'query'>, items: number) {
  // The join leaves out numbers that have no task, so with more items than tasks the later ones
  // get no comment, though their notifications are still made below. A comment takes its place
  // from its task.
  await query(
    `insert into record (kind, id, home, parent, place, author, doc)
    select 'Comment', 'told-' || n, 'workspace', id, place, 'bea@example.com', jsonb_build_object('task_id', id,
      'client_request_id', 'told-' || n, 'body_text', n || repeat(' and some more words', n % 7))
    from generate_series(1, $1) n join record on kind = 'Task' and id = 'task-' || n`,
    [items],
  )
  // Unread are 1, 51, 101 and so on, and those that wait are 10, 20, 30. No number is both, as a
  // remainder of 1 by 50 is also 1 by 10, so whatever waits has been read. The status stands in
  // `doc` and again in `keys`, and the two have to agree. `quoted` points to the comment of the
  // same number from the insert above.
  await query(
    `insert into record (kind, id, home, people, author, created, doc, keys)
    select 'InboxItem', 'news-' || n, null, array['ada'], 'ada@example.com', moment, jsonb_build_object('type', 'TASK_COMMENT',
      'status', status, 'told_at', to_char(moment at time zone 'utc', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'), 'title', 'News ' || n,
      'message', $2::text, 'quoted', jsonb_build_object('entity', 'Comment', 'id', 'told-' || n), 'source_workspace_id', 'workspace',
      'url', '/TaskPermalink?task_id=task-' || n, 'actor_email', 'bea@example.com', 'task_id', 'task-' || n,
      'snoozed_until', case when n % 10 = 0 then to_char(now() + interval '1 year', 'YYYY-MM-DD"T"HH24:MI:SS"Z"') end),
      array['status:' || status]
    from generate_series(1, $1) n, lateral (select now() - n * interval '1 minute' moment,
      case when n % 50 = 1 then 'UNREAD' else 'READ' end status) told`,
    [items, `Bea commented: ${QUOTE}`],
  )
  await query('vacuum analyze')
}

/** So many responses, each like one that was sent. */
export async function fillResponses({ query }: Pick<Queries, 'query'>, responses: number) {
  // Serves both as the columns to fill and as the columns to read, which keeps the two in step.
  // Only id and created differ between the copies.
  const same = 'kind, home, parent, place, circle, readers, series, keys, words, author, doc'
  // There must be a response already: without one the join has nothing to copy, and the query adds
  // no rows and raises no error.
  await query(
    `insert into record (id, created, ${same}) select 'response-' || n, now() - n * interval '1 minute', ${same}
    from generate_series(1, $1) n, (select * from record where kind = 'FormResponse' limit 1) sent`,
    [responses],
  )
  await query('vacuum analyze')
}

/**
 * Plans 20,000 tasks of a space, half of them in one list: with people, dates, estimates, points and hours, and with six
 * changes each, some of which reports count with.
 */
export async function fillPlans({ query }: Pick<Queries, 'query'>, tasks: number) {
  // False sorts before true, so the tasks of list-1 are numbered first and stay there, and those
  // after them move to list-51. After a full `fillDatabase`, 20,000 makes 10,000 in each. Both
  // lists are in space-2, so that id can be fixed. `row_number` gives a bigint, which Postgres
  // cannot add to a date, hence the casts to int. Task number 7 started 7 days ago, was due 23
  // days ago, is estimated at 420 minutes and is not completed.
  await query(
    `update record set parent = list, place = list, series = list, doc = doc || jsonb_build_object('list_id', list,
        'space_id', 'space-2', 'start_date', current_date - (n % 40)::int,
        'due_date', current_date + (n % 60 - 30)::int, 'time_estimate_minutes', n % 9 * 60, 'story_points', n % 5,
        'progress_percent', n % 100, 'is_completed', n % 3 = 0, 'completed_at', case when n % 3 = 0 then current_date - (n % 50)::int end, 'logged_seconds', 3600, 'last_logged_at', current_date - (n % 9)::int, 'assignee_email', 'ada@example.com',
        'assignee_emails', jsonb_build_array('person-' || n % 40 || '@example.com'))
    from (select id task, series held, row_number() over (order by series <> 'list-1', id) n from record where kind = 'Task') planned,
      lateral (select case when held = 'list-1' then held else 'list-51' end list) placed
    where id = task and n <= $1`,
    [tasks],
  )
  const insert = 'insert into record (kind, id, home, parent, place, author, created, doc, keys)'
  // Finds the tasks planned just now by a field that `fillDatabase` does not write. The text ends
  // in its `where`, so it has to come last in a query, after any other source of rows.
  const planned = `record task, lateral (select (now() - random() * interval '60 days') moment) told where kind = 'Task' and doc ? 'progress_percent'`
  await query(
    `${insert} select 'TimeEntry', 'time-' || id, 'workspace', 'workspace', 'workspace', 'ada@example.com', moment, jsonb_build_object(
      'task_id', id, 'user_email', 'ada@example.com', 'start_at', to_char(moment at time zone 'utc', 'YYYY-MM-DD"T"HH24:MI:SS"Z"'),
      'duration_seconds', 3600), array['task_id:' || id, 'user_email:ada@example.com'] from ${planned}`,
  )
  // Six fields for each task make six changes, with ids such as plan-task-7due_date. Only that of
  // the status tells whether the task was and is completed, and it has a second key for this. The
  // bare '{}' is an empty object in the first `case` and an empty array in the second, and adds
  // nothing in either.
  await query(
    `${insert} select 'ActivityLog', 'plan-' || id || field, 'workspace', id, place, 'ada@example.com', moment, jsonb_build_object(
      'task_id', id, 'action', 'task.updated', 'user_email', 'ada@example.com', 'field', field, 'from', null, 'to', null,
      'task_revision', to_char(moment at time zone 'utc', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"')) || case when field = 'status'
      then jsonb_build_object('was_completed', false, 'is_completed', doc->'is_completed') else '{}' end, 
      array['field:' || field] || case when field = 'status' then array['was_completed:false'] else '{}' end
    from unnest(array['status', 'due_date', 'time_estimate_minutes', 'priority', 'title', 'assignee_emails']) field, ${planned}`,
  )
  await query('vacuum analyze')
}

/** So many entries of an hour in May 2026, by 50 people on 4000 tasks of which a third is paid for, and as many a year earlier. */
export async function fillHours({ query }: Pick<Queries, 'query'>, entries: number) {
  const insert = 'insert into record (kind, id, home, parent, place, author, doc, keys)'
  // `n / $1` is a whole division: 0 for numbers below `entries`, then 1, which moves the second
  // half back a year. At most 27 days and 9 hours are added to the first day, so all stay within
  // May. With 1000 entries, number 1030 is of task-1030 and person-30, 22 days after the first day
  // and a year earlier.
  await query(
    `${insert} select 'TimeEntry', 'hour-' || n, 'workspace', 'workspace', 'workspace', 'ada@example.com', jsonb_build_object('task_id', task,
      'user_email', person, 'start_at', to_char(moment, 'YYYY-MM-DD"T"HH24:MI:SS"Z"'), 'duration_seconds', 3600, 'is_billable', n % 2 = 0,
      'source', 'manual', 'is_personal', false), array['task_id:' || task, 'user_email:' || person]
    from generate_series(1, $1 * 2) n, lateral (select 'task-' || n % 4000 task, 'person-' || n % 50 || '@example.com' person,
      timestamp '2026-05-02' + n % 28 * interval '1 day' + n % 10 * interval '1 hour' - (n / $1) * interval '1 year' moment) worked`,
    [entries],
  )
  // The numbers are multiples of three, from task-3 to task-3900, so they stay within the tasks
  // that have hours.
  await query(
    `${insert} select 'TaskPay', 'pay-' || n, 'workspace', 'workspace', 'workspace', 'ada@example.com', jsonb_build_object('task_id', 'task-' || n * 3,
      'hourly_rate', '0', 'fixed_amount', '1000', 'currency', 'EUR'), array['task_id:task-' || n * 3] from generate_series(1, 1300) n`,
  )
  // Ten hours for each task, which is what the entries add up to when `entries` is 20,000: 40,000
  // hours on 4000 tasks. It does not follow other amounts. `substr` from 6 skips "task-", and the
  // rest must be a number, or the cast fails the query.
  await query(
    `update record set doc = doc || '{"logged_seconds": 36000}' where kind = 'Task' and id like 'task-%' and substr(id, 6)::int < 4000`,
  )
  await query('vacuum analyze')
}

/**
 * A year of one person: 5,000 meetings, 10,000 tasks in their calendar and 20,000 events of outside calendars, half of it before
 * today.
 */
export async function fillCalendar({ query }: Pick<Queries, 'query'>, share: (all: number) => number) {
  const insert = 'insert into record (kind, id, home, people, author, doc, keys)'
  // Has to follow something that offers `n`. 7919 shares no factor with 365, so any 365 numbers in
  // a row fall on 365 different days, from 182 before today to 182 after it. Number 1 leaves 254,
  // which is 72 days ahead, at 9 o'clock. Starts are between 8 and 17 o'clock, and each lasts an
  // hour. As an int, `n * 7919` would overflow from about 271,000 on.
  const times = `lateral (select date_trunc('day', now()) + (n * 7919 % 365 - 182) * interval '1 day' + (8 + n % 10) * interval '1 hour' begins) at,
    lateral (select to_char(begins, 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"') start_at, to_char(begins + interval '1 hour', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"') end_at) told`
  await query(
    `${insert} select 'Meeting', 'met-' || n, null, array['ada'], 'ada@example.com', jsonb_build_object('title', 'Meeting ' || n,
      'organizer_email', 'ada@example.com', 'create_mode', 'LATER', 'status', 'SCHEDULED', 'start_at', start_at, 'end_at', end_at,
      'duration_minutes', 60, 'timezone', 'UTC', 'agenda', repeat('What we talk about. ', 20),
      'member_emails', array['ada@example.com', 'bea@example.com']), null
    from generate_series(1, $1) n, ${times}`,
    [share(5000)],
  )
  await query(
    `${insert} select 'CalendarExternalEvent', 'outside-' || n, null, array['ada'], 'ada@example.com', jsonb_build_object('title', 'Outside ' || n,
      'provider', 'google', 'external_id', 'outside-' || n, 'provider_uid', 'outside-' || n, 'start_at', start_at, 'end_at', end_at,
      'agenda', repeat('Somebody else has written this. ', 20)), array['external_id:outside-' || n]
    from generate_series(1, $1) n, ${times}`,
    [share(20_000)],
  )
  // The tasks get their numbers here by the text order of their ids, so task-10 comes before
  // task-2. With fewer than all, it is not the lowest numbers that are chosen.
  await query(
    `update record set keys = coalesce(keys, '{}') || array['calendar_enabled:true'], doc = doc || jsonb_build_object('calendar_enabled', true,
        'calendar_start_at', start_at, 'calendar_end_at', end_at)
      from (select id task, row_number() over (order by id) n from record where kind = 'Task') t, ${times} where id = task and n <= $1`,
    [share(10_000)],
  )
  await query('vacuum analyze')
}

/** Shares so many tasks with one of these people each, and takes that back. */
export async function shareTasks({ query }: Pick<Queries, 'query'>, tasks: number, people: number) {
  // Shared by the update and its undoing, so that both touch the same tasks. `$1` therefore has to
  // be the number of tasks in both.
  const wanted = `kind = 'Task' and id like 'task-%' and substr(id, 6)::int <= $1`
  // Each task gets one reader by its remainder: with 5 people, task-7 goes to person-2. `people`
  // must not be 0, as the remainder would then fail. The rows of a nested array need equal
  // lengths, so each entry is a pair.
  await query(
    `update record set circle = array[array['OTHERS', 'MANAGE'], array['MADE', 'USER:ada@example.com'],
      array['VIEW', 'USER:person-' || substr(id, 6)::int % $2::int || '@example.com']] where ${wanted}`,
    [tasks, people],
  )
  await query('vacuum analyze record')
  // Nothing is taken back until the caller runs this. It sets the circle to null, not to what it
  // held before, so it restores only tasks that had none.
  return async () => {
    await query(`update record set circle = null where ${wanted}`, [tasks])
    await query('vacuum analyze record')
  }
}

/** So many files in the folders of a library, a tenth of them in the first. */
export async function fillLibrary({ query }: Pick<Queries, 'query'>, library: string, files: number) {
  const insert = 'insert into record (kind, id, home, parent, place, author, created, updated, series, doc, words)'
  // Leaves its parenthesis open: whoever uses it adds the remaining pairs and closes it. `name` is
  // a piece of SQL, either an expression with its own quotes or the name of a column.
  const said = (name: string) => `jsonb_build_object('name', ${name}, 'library_id', $1::text, `
  await query(
    `${insert} select 'DocumentFolder', 'binder-' || n, 'workspace', $1, $1, 'ada@example.com', moment, moment, $1,
      ${said(`'Binder ' || n`)} 'parent_id', $1::text), concat(' binder ', n, ' ')
    from generate_series(1, 100) n, lateral (select now() - n * interval '1 minute' moment) told`,
    [library],
  )
  // Numbers that divide by 10 go to binder-1 and the others to binder-2 up to binder-100 by `n %
  // 99 + 2`: file 110 to binder-1, file 105 to binder-8. The folder is parent and series, while
  // the place is the library.
  await query(
    `${insert} select 'DocumentEntry', 'scan-' || n, 'workspace', folder, $1, 'ada@example.com', moment, moment, folder,
      ${said('name')} 'parent_id', folder, 'folder_id', folder, 'provider', 'upload', 'mime_type', 'application/pdf',
        'size', n * 1000, 'file_key', md5(n::text) || md5(n::text)), concat(' ', lower(name), ' ')
    from generate_series(1, $2::int) n, lateral (select 'binder-' || case when n % 10 = 0 then 1 else n % 99 + 2 end folder,
      'Scanned letter ' || n || '.pdf' name, now() - n * interval '1 minute' moment) told`,
    [library, files],
  )
  await query('vacuum analyze')
}

/**
 * So many customers, and records of them: each is of one of these people, a twentieth of them read by another one, and half of them
 * in one of ten teams. Every fifth has a note.
 */
export async function fillCrm({ query }: Pick<Queries, 'query'>, customers: number, records: number, people: number) {
  const insert =
    'insert into record (kind, id, home, parent, place, author, created, updated, circle, doc, keys, words)'
  // Fills author, created and updated. Each query that uses it must offer a `moment`.
  const rest = `'ada@example.com', moment, moment`
  await query(
    `${insert} select 'CrmCustomer', 'customer-' || n, 'workspace', 'workspace', 'workspace', ${rest},
      array[['OTHERS', 'VIEW'], ['ADMITS', ''], ['EDIT', 'USER:' || owner]], jsonb_build_object('kind', 'COMPANY', 'name', name,
        'contact_points', '[]'::jsonb, 'contact_keys', '[]'::jsonb, 'owner_email', owner), null, concat(' ', lower(name), ' ')
    from generate_series(1, $1::int) n, lateral (select 'Customer ' || n name, 'person-' || n % $2::int || '@example.com' owner,
      now() - n * interval '1 minute' moment) told`,
    [customers, people],
  )
  // `series` goes in before `doc`, so the stage stands between the circle and the document, and it
  // equals `stage_id`. Three of seven kinds are deals; for the others the `case` without `else`
  // gives null. Only odd numbers have a reader and only even ones a team, so no record has both.
  // With 100 customers and 50 people, record-27 is a quote for customer-28, owned by person-27,
  // read by person-1, over 13813.50.
  await query(
    `${insert.replace('doc', 'series, doc')} select 'CrmRecord', 'record-' || n, 'workspace', 'workspace', 'workspace', ${rest},
      array[['OTHERS', 'NONE'], ['ADMITS', '']]
        || case when n % 20 = 7 then array[['VIEW', 'USER:' || reader]] else '{}' end
        || case when n % 2 = 0 then array[['EDIT', 'TEAM:' || team]] else '{}' end
        || array[['MANAGE', 'USER:' || owner]], case kind when 'DEAL' then 'stage-' || n % 6 end,
      jsonb_build_object('kind', kind, 'title', title, 'customer_id', customer, 'owner_email', owner, 'team_id', case when n % 2 = 0 then team end,
        'status', case kind when 'LEAD' then 'NEW' else 'OPEN' end, 'pipeline_id', case kind when 'DEAL' then 'sales' end,
        'stage_id', case kind when 'DEAL' then 'stage-' || n % 6 end, 'amount', (n * 7919 % 100000)::text || '.50', 'currency', 'EUR',
        'expected_close', current_date + n % 90, 'description', repeat('What this customer has asked for. ', n % 20)),
      array['customer_id:' || customer], concat(' ', lower(title), ' ')
    from generate_series(1, $1::int) n, lateral (select (array['DEAL', 'LEAD', 'DEAL', 'TICKET', 'DEAL', 'LEAD', 'QUOTE'])[n % 7 + 1] kind,
      'Record ' || n title, 'customer-' || n % $2::int + 1 customer, 'person-' || n % $3::int || '@example.com' owner,
      'person-' || (n / 20) % $3::int || '@example.com' reader, 'team-' || n % 10 team, now() - n * interval '1 minute' moment) told`,
    [records, customers, people],
  )
  await query('vacuum analyze')
}

/**
 * So many open tickets of Ada whose answers are promised within an hour: that of each hundredth is due in so many seconds, and the others
 * a day later. Answers when that is.
 */
export async function fillServiceTime({ query }: Pick<Queries, 'query'>, tickets: number, seconds: number) {
  const insert = `insert into record (kind, id, home, parent, place, author, created, updated, circle, doc)`
  const hours = { mode: 'ALWAYS', timezone: 'UTC' }
  const goals = { responseGoalMinutes: 60, resolutionGoalMinutes: null, escalationSteps: [] }
  // Taken before the inserts, so the time they need counts against `seconds`: if filling takes
  // longer, the first answers are already due when this returns.
  const due = new Date(Date.now() + seconds * 1000)
  // Used by both the commitments and the jobs, so `$1` and `$2` must be the tickets and the moment
  // in each. Of 300 tickets, 100, 200 and 300 are due then and the other 297 a day later. `begun`
  // is an hour before, to match the goal of 60 minutes.
  const each = `from generate_series(1, $1::int) n,
    lateral (select $2::timestamptz + case when n % 100 = 0 then interval '0' else interval '1 day' end due) promised,
    lateral (select to_char(due at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"') at,
      to_char((due - interval '1 hour') at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"') begun) said`
  // All tickets name customer-1, which `fillCrm` makes.
  await query(
    `${insert} select 'CrmRecord', 'ticket-' || n, 'workspace', 'workspace', 'workspace', 'ada@example.com', now(), now(),
      array[['OTHERS', 'NONE'], ['ADMITS', ''], ['MANAGE', 'USER:ada@example.com']],
      jsonb_build_object('kind', 'TICKET', 'title', 'Ticket ' || n, 'customer_id', 'customer-1', 'owner_email', 'ada@example.com',
        'status', 'OPEN') from generate_series(1, $1::int) n`,
    [tickets],
  )
  // One text, `at`, is the series, `due_at` and `next_at`, so they cannot drift apart. The 0 in
  // `runs` is the position in `calendars`, which holds the one entry `hours`.
  await query(
    `${insert.replace('doc', 'series, doc')} select 'CrmServiceCommitment', 'promise-' || n, 'workspace', 'ticket-' || n, 'workspace', 'ada@example.com', now(), now(),
      array[['OTHERS', 'NONE'], ['ADMITS', ''], ['MANAGE', 'USER:ada@example.com']], at,
      jsonb_build_object('record_id', 'ticket-' || n, 'episode', 1, 'queue_id', 'support', 'goals', $3::jsonb, 'calendars', $4::jsonb,
        'runs', jsonb_build_array(jsonb_build_object('from', begun, 'calendar', 0)), 'told', '[]'::jsonb, 'due_at', at, 'next_at', at) ${each}`,
    [tickets, due, JSON.stringify(goals), JSON.stringify([hours])],
  )
  // Added after the commitments, which the jobs name by id. The input repeats the same `at` as the
  // commitment, and the job itself is due at that moment.
  await query(
    `insert into job (name, sort, input, due) select 'watchService', 'short',
      jsonb_build_object('workspace', 'workspace', 'commitment', 'promise-' || n, 'at', at), due ${each}`,
    [tickets, due],
  )
  await query('vacuum analyze')
  return due
}
