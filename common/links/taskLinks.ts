import type { RecordOf, Records } from '#common/core/records.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'

/** How a task is linked to another, as seen from the first. */
export const LINK_MODES = ['RELATED', 'WAITING_ON', 'BLOCKING'] as const
export type LinkMode = (typeof LINK_MODES)[number]

export type LinkKind = 'Relationship' | 'Dependency'
type LinkRecord = RecordOf<'Relationship'> | RecordOf<'Dependency'>
export type LinkFields = Records['Relationship'] | Records['Dependency']

export const linkKindOf = (mode: LinkMode): LinkKind => (mode === 'RELATED' ? 'Relationship' : 'Dependency')

/** One link of a task. It is stored once, for both of its tasks. */
export interface TaskLink {
  id: string
  mode: LinkMode
  /** The task at the other end. */
  taskId: string
}

/** A link that a new task brings along. */
export type NewTaskLink = Pick<TaskLink, 'mode' | 'taskId'>

/** What is stored of a link from one task to another. */
export function linkBetween(taskId: string, otherId: string, mode: LinkMode): LinkFields {
  if (mode === 'RELATED') return { task_id: taskId, related_task_id: otherId }
  if (mode === 'WAITING_ON') return { task_id: taskId, depends_on_task_id: otherId }
  return { task_id: otherId, depends_on_task_id: taskId }
}

/** The two tasks of a stored link. Of a dependency, the first waits for the second. */
export const endsOf = (link: LinkFields): [string, string] => [
  link.task_id,
  'related_task_id' in link ? link.related_task_id : link.depends_on_task_id,
]

/** What a stored link is to one of its tasks. */
export function linkSeenFrom(taskId: string, link: LinkRecord): TaskLink {
  const [first, second] = endsOf(link)
  const dependency = first === taskId ? 'WAITING_ON' : 'BLOCKING'
  return {
    id: link.id,
    mode: 'related_task_id' in link ? 'RELATED' : dependency,
    taskId: first === taskId ? second : first,
  }
}

/**
 * The link that stands in the way of another one between the same tasks. Two tasks can be related and wait for each other's
 * end too, but they have no two links of one kind.
 */
export const findRivalLink = (links: readonly TaskLink[], taskId: string, mode: LinkMode, edited?: TaskLink) =>
  links.find(link => link.id !== edited?.id && link.taskId === taskId && linkKindOf(link.mode) === linkKindOf(mode))

/** Whether a task can not go on because of others. A complete one waits for nothing. */
export const isTaskBlocked = (task: Pick<RecordOf<'Task'>, 'blocker_count' | 'status' | 'is_completed'>) =>
  !!task.blocker_count && !isTaskComplete(task)
