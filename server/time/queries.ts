import type { RecordOf } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'

// The general search compares any value with any other. Over the hours of years that would take several times as long.

/** Which time is asked for, and by whom. */
export interface TimeSearch {
  workspace: string
  /** Instants as texts, of which the second is no longer part of it. */
  from: string
  to: string
  /** By e-mail. What others do for themselves alone is not for them. */
  reader: string
  /** Whose time, if not everybody's. */
  person: string | null
}

const valuesOf = ({ workspace, from, to, reader, person }: TimeSearch) => [workspace, from, to, reader, person]

/** As its index has it. */
const start = `(doc->>'start_at') collate "C"`
const worked = `from record where home = $1 and kind = 'TimeEntry' and ${start} >= $2 and ${start} < $3
  and (doc->>'user_email' = $4 or doc->'is_personal' is distinct from 'true')
  and ($5::text is null or doc->>'user_email' = $5)`

/** How long each person has worked on each task, and how much of that is billable. */
export const sumWork = ({ query }: Queries, search: TimeSearch) =>
  query<{ task: string; person: string; seconds: number; billable: number; entries: number }>(
    `select doc->>'task_id' task, doc->>'user_email' person, sum((doc->'duration_seconds')::int)::float seconds,
      coalesce(sum((doc->'duration_seconds')::int) filter (where doc->'is_billable' = 'true'), 0)::float billable, count(*)::int entries
    ${worked} group by 1, 2`,
    valuesOf(search),
  )

/** All the time that was ever worked on these tasks, by anybody. */
export const sumTasks = ({ query }: Queries, workspace: string, tasks: string[]) =>
  query<{ task: string; seconds: number; entries: number }>(
    `select doc->>'task_id' task, sum((doc->'duration_seconds')::int)::float seconds, count(*)::int entries
    from record where home = $1 and kind = 'TimeEntry' and doc->>'task_id' = any($2) group by 1`,
    [workspace, tasks],
  )

/** Where a page of entries ends. */
export interface EntryPlace {
  start_at: string
  id: string
}

/** Single entries, the newest first, from after a place on. */
export const listWork = ({ query }: Queries, search: TimeSearch, limit: number, after?: EntryPlace) =>
  query<{ id: string; author: string; doc: Omit<RecordOf<'TimeEntry'>, 'id' | 'created_by'> }>(
    `select id, author, doc ${worked} and ($6::text is null or (${start}, id) < ($6, $7))
    order by ${start} desc, id desc limit $8`,
    [...valuesOf(search), after?.start_at ?? null, after?.id ?? null, limit],
  )
