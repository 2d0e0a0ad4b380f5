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

/** What was deleted since then, alone or with what it lay in. */
export const readDeleted = ({ query }: Queries, workspace: string, since: string) =>
  query<Deleted>(
    `select record->>'kind' kind, trash.id, item.created deleted, (record->>'created')::timestamptz created,
      (record->>'updated')::timestamptz updated, record->'doc' doc
    from record item join trash on trash.item = item.id
    where item.home = $1 and item.kind = 'TrashItem' and item.created >= $2 and record->>'kind' in ('Task', 'ActivityLog')`,
    [workspace, since],
  )
