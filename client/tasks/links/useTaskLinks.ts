import { recordStore } from '#client/core/data/records.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isTaskBlocked } from '#common/links/taskLinks.ts'
import { LINK_MODES, linkSeenFrom, type TaskLink } from '#common/links/taskLinks.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'

type Task = RecordOf<'Task'>
const search = { limit: 500, sort: 'created_date' } as const

/** Some tasks as they are now, as far as the person sees them. One that any list has shown is there at once. */
function useTasks(ids: string[], workspaceId: string | undefined) {
  const id = [...new Set(ids)].toSorted()
  const search = id.length ? { query: { id }, projection: 'task_list', limit: id.length } : null
  const list = useRecords('Task', search, { workspaceId })
  const { records, isLoading, error } = list
  const tasks = new Map(records.map(task => [task.id, task]))
  const findTask = (wanted: string) =>
    tasks.get(wanted) ?? (isLoading || error ? (recordStore.find('Task', wanted) as Task) : undefined)
  return { list, findTask }
}

export interface LinkedTask extends TaskLink {
  task: Task
  /** The server does not have it yet, and knows nothing by this id. */
  isPending: boolean
}

/**
 * All that a task is linked to, as far as the person sees it, kept up to date, in the order in which the kinds of links are offered. With an error, some
 * of it is missing.
 */
export function useTaskLinks({ id, workspace_id }: Pick<Task, 'id' | 'workspace_id'>) {
  const options = { workspaceId: workspace_id ?? undefined }
  const lists = [
    useRecords('Relationship', { ...search, query: { task_id: id } }, options),
    useRecords('Relationship', { ...search, query: { related_task_id: id } }, options),
    useRecords('Dependency', { ...search, query: { task_id: id } }, options),
    useRecords('Dependency', { ...search, query: { depends_on_task_id: id } }, options),
  ]
  const links = lists.flatMap(({ records }) =>
    records.map(link => ({
      ...linkSeenFrom(id, link),
      isPending: !!(link as { optimistic?: boolean }).optimistic,
    })),
  )
  const { list: tasks, findTask } = useTasks(
    links.map(({ taskId }) => taskId),
    options.workspaceId,
  )
  const linked = LINK_MODES.flatMap(mode =>
    links.flatMap((link): LinkedTask[] => {
      const task = link.mode === mode && findTask(link.taskId)
      return task ? [{ ...link, task }] : []
    }),
  )
  const unread = [...lists, tasks].filter(({ records, error }) => error && !records.length)
  const reload = () => unread.forEach(list => list.reload())
  const isLoading = [...lists, tasks].some(list => list.isLoading)
  return { links: linked, isLoading, error: unread[0]?.error ?? null, reload }
}

/** Whether a task waits for others and the person sees none of them. */
export const waitsForUnseen = (task: Task, { links, isLoading, error }: ReturnType<typeof useTaskLinks>) =>
  isTaskBlocked(task) &&
  !isLoading &&
  !error &&
  links.every(link => link.mode !== 'WAITING_ON' || isTaskComplete(link.task))
