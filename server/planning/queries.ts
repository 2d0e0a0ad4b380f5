import type { Queries } from '#server/core/database/database.ts'

/** Time that was worked on a task which is gone by now, and where that lay. */
export interface LostTime {
  task_id: string
  user_email: string
  start_at: string
  duration_seconds: number
  list_id: string | null
  space_id: string | null
}

/** What people had for themselves alone is not among it. */
export const readLostTime = ({ query }: Queries, workspace: string) =>
  query<LostTime>(
    `select doc->>'task_id' task_id, doc->>'user_email' user_email, doc->>'start_at' start_at,
      (doc->'duration_seconds')::int duration_seconds, doc->>'list_id' list_id, doc->>'space_id' space_id
    from record entry where home = $1 and kind = 'TimeEntry' and doc->'is_personal' is distinct from 'true'
      and not exists (select from record task where task.id = entry.doc->>'task_id')`,
    [workspace],
  )

/** The archived places of a workspace. */
export const findArchivedPlaces = ({ query }: Queries, workspace: string) =>
  query<{ id: string; kind: 'List' | 'Folder' | 'Space' }>(
    `select id, kind from record where home = $1 and kind in ('List', 'Folder', 'Space') and doc->'is_archived' = 'true'
    order by id`,
    [workspace],
  )

/** A task, or something that has happened to it, as it was when somebody deleted the task. */
export interface Deleted {
  kind: 'Task' | 'ActivityLog'
  id: string
  deleted: string
  created: string
  updated: string
  doc: object
}

interface Parts {
  /** Where a task says in which sprint, or in the list of which, it is. */
  field: 'sprint_id' | 'list_id'
  value: string
  /** Tasks that are known to have been there. */
  noted: string[]
}

/** Which tasks of a sprint were deleted since then, alone or with what they lay in, and what has happened to them. */
export const readDeleted = ({ query }: Queries, workspace: string, since: string, { field, value, noted }: Parts) =>
  query<Deleted>(
    `with deleted as (
      select record->>'kind' kind, trash.id, item.created deleted, (record->>'created')::timestamptz created,
        (record->>'updated')::timestamptz updated, record->'doc' doc,
        case record->>'kind' when 'Task' then trash.id else record->'doc'->>'task_id' end task
      from record item join trash on trash.item = item.id
      where item.home = $1 and item.kind = 'TrashItem' and item.created >= $2 and record->>'kind' in ('Task', 'ActivityLog')
    )
    select kind, id, deleted, created, updated, doc from deleted where task = any($5) or task in (
      select task from deleted
      where kind = 'Task' and doc->>$3 = $4 or kind = 'ActivityLog' and doc->>'field' = $3 and doc->>'from' = $4
    )`,
    [workspace, since, field, value, noted],
  )
