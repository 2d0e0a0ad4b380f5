import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ActivityFeedItem } from '#common/tasks/insight/functions.ts'
import type * as functions from '#common/tasks/insight/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { readViewSearch } from '#server/tasks/insight/readViewSearch.ts'

const MOST_LETTERS = 300

export async function readActivityFeed(
  { view_id, limit }: InputOf<typeof functions.getActivityFeed>,
  c: Reading,
): Promise<{ items: ActivityFeedItem[] }> {
  const view = await c.get('View', view_id)
  const types = view.config_json.types ?? []
  const isMeant = (type: string) => !types.length || types.includes(type)
  // Whatever happens to a task changes it, so what has happened last has happened to one of these.
  const tasks = await c.list('Task', {
    ...(await readViewSearch(view, c)),
    sort: '-updated_date',
    limit: limit * 2,
    projection: 'task_list',
  })
  const taskById = new Map(tasks.map(task => [task.id, task]))
  const query = { task_id: [...taskById.keys()] }
  const newest = { query, sort: '-created_date' as const, limit: limit * 2 }
  const [changes, comments] = await Promise.all([
    c.list('ActivityLog', newest),
    isMeant('comment') ? c.list('Comment', newest) : [],
  ])

  const said = comments.map(
    ({ id, created_date, created_by, task_id, body_text = '', parent_comment_id: root_comment_id }) => ({
      id,
      createdAt: created_date,
      actor: created_by,
      task_id,
      comment: { text: body_text.slice(0, MOST_LETTERS), root_comment_id },
    }),
  )
  const done = new Map<string, Omit<ActivityFeedItem, 'task'> & { task_id: string; changes: typeof changes }>()
  for (const change of changes.filter(({ action }) => isMeant(action))) {
    const { id, created_date: createdAt, user_email: actor, task_id, task_revision } = change
    const edit = `${task_id} ${task_revision} ${actor}`
    const known = done.get(edit)
    if (known) known.changes.push(change)
    else done.set(edit, { id, createdAt, actor, task_id, changes: [change] })
  }
  const items = [...said, ...done.values()]
    .toSorted((one, other) => (one.createdAt < other.createdAt ? 1 : -1))
    .slice(0, limit)
    .map(({ task_id, ...item }) => ({ ...item, task: about(taskById.get(task_id)!) }))
  return { items }
}

const about = ({ id, title, task_code, list_id, space_id, personal_list }: RecordOf<'Task'>) => ({
  id,
  title,
  task_code,
  list_id,
  space_id,
  personal_list,
})
