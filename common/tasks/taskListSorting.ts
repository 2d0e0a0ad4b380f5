import { preview } from '#common/core/text/plainText.ts'
import { relativeRank, type TaskPriority, taskPriorityLevel } from '#common/tasks/priorities.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

export const TASK_SORT_FIELDS = [
  'name',
  'type',
  'created',
  'updated',
  'assignee',
  'due',
  'priority',
  'status',
  'tags',
  'comments',
  'files',
  'sprint',
] as const
export type TaskSortField = (typeof TASK_SORT_FIELDS)[number]
export type SortDirection = 'asc' | 'desc'

/** Within groups only these sort. Otherwise the newest come first. */
const GROUP_SORT_FIELDS: readonly TaskSortField[] = ['status', 'updated']
const DESCENDING_FIRST_SORT_FIELDS: readonly TaskSortField[] = ['created', 'updated', 'comments', 'files']
const MAX_STATUS_FILTERS = 50

/** A task as lists have it, with what the server counts for them. */
export interface ListedTask extends Partial<TaskFields> {
  id?: string
  created_date?: string
  updated_date?: string
  comment_count?: number
  attachments_count?: number
  latest_comment?: string | null
  sprint_name?: string | null
}

export const normalizeSortField = (field: unknown, fallback: TaskSortField = 'created') =>
  TASK_SORT_FIELDS.find(each => each === field) ?? fallback
export const normalizeSortDirection = (direction: unknown, fallback: SortDirection = 'desc') =>
  direction === 'asc' || direction === 'desc' ? direction : fallback

export const taskCommentCount = ({ comment_count = 0, latest_comment }: ListedTask) =>
  comment_count || (latest_comment?.trim() ? 1 : 0)
export const taskFileCount = ({ attachments_count = 0, attachments = [] }: ListedTask) =>
  Math.max(attachments_count, attachments.length)
export const latestCommentPreview = ({ latest_comment }: ListedTask) => preview(latest_comment)

interface NewComment {
  content?: string | null
  created_date?: string
}

/** What a list shows of a task as soon as somebody has commented on it. */
export const optimisticCommentPatch = (task: ListedTask, { content, created_date }: NewComment, fallback = '') => ({
  id: task.id,
  latest_comment: content || fallback,
  comment_count: taskCommentCount(task) + 1,
  updated_date: created_date ?? new Date().toISOString(),
})

type SortValue = string | number | null | undefined

const lower = (value: unknown) => (typeof value === 'string' ? value.trim().toLowerCase() : '')
const timeOf = (date: string | null | undefined) => {
  const time = Date.parse(date ?? '')
  return Number.isNaN(time) ? null : time
}

/** What a task is sorted by. `statusOrder` is the place of each status in its workflow, and `priorities` are those of its place. */
function taskSortValue(
  task: ListedTask,
  field: TaskSortField,
  statusOrder: ReadonlyMap<string, number>,
  priorities?: readonly TaskPriority[],
): SortValue {
  switch (field) {
    case 'name':
      return lower(task.title || task.name)
    case 'type':
      return lower(task.task_type || 'Task')
    case 'created':
      return timeOf(task.created_date)
    case 'updated':
      return timeOf(task.updated_date ?? task.created_date)
    case 'assignee':
      return task.assignee_emails?.map(lower).sort()[0]
    case 'due':
      return timeOf(task.due_date)
    case 'priority':
      return task.priority === null ? 0 : relativeRank(taskPriorityLevel(task), priorities)
    case 'status': {
      const key = statusKey(task.status || 'todo')
      return statusOrder.get(key) ?? key
    }
    case 'tags':
      return uniqueTagNames(task.tags).map(lower).sort().join(', ')
    case 'comments':
      return taskCommentCount(task)
    case 'files':
      return taskFileCount(task)
    case 'sprint':
      return task.sprint_id ? task.sprint_name : null
  }
}

interface SortOptions<Task> {
  field?: unknown
  direction?: unknown
  statusOrder?: ReadonlyMap<string, number>
  /** Among which a task chooses, the most important first. */
  prioritiesOf?: (task: Task) => readonly TaskPriority[]
  /** Replaces what a task is sorted by, where it answers something. */
  getValue?: (task: Task, field: TaskSortField) => SortValue
  locale?: string
}

/** Tasks without a value come last in both directions, and equal ones stay as they were. */
export function sortTasks<Task extends ListedTask>(
  tasks: readonly Task[],
  { field, direction, statusOrder = new Map(), prioritiesOf, getValue, locale }: SortOptions<Task> = {},
): Task[] {
  const by = normalizeSortField(field)
  const sign = normalizeSortDirection(direction) === 'desc' ? -1 : 1
  const collator = new Intl.Collator(locale, { numeric: true, sensitivity: 'base' })
  const rows = tasks.map(task => ({
    task,
    value: getValue?.(task, by) ?? taskSortValue(task, by, statusOrder, prioritiesOf?.(task)),
  }))
  const isMissing = (value: SortValue): value is null | undefined | '' =>
    value === null || value === undefined || value === ''
  return rows
    .sort(({ value: one }, { value: other }) => {
      if (isMissing(one) || isMissing(other)) return Number(isMissing(one)) - Number(isMissing(other))
      if (typeof one === 'number' && typeof other === 'number') return sign * (one - other)
      return sign * collator.compare(String(one), String(other))
    })
    .map(({ task }) => task)
}

interface GroupOptions extends Omit<SortOptions<never>, 'getValue' | 'prioritiesOf' | 'locale'> {
  /** These lead their groups, in this order. */
  firstTaskIds?: readonly string[]
}

export function sortTaskGroups<Task extends ListedTask>(
  groups: Readonly<Record<string, readonly Task[]>>,
  { firstTaskIds = [], ...options }: GroupOptions = {},
): Record<string, Task[]> {
  const isSorted = GROUP_SORT_FIELDS.includes(normalizeSortField(options.field))
  const order = isSorted ? options : {}
  const placeOf = ({ id = '' }: Task) => (firstTaskIds.includes(id) ? firstTaskIds.indexOf(id) : firstTaskIds.length)
  return Object.fromEntries(
    Object.entries(groups).map(([key, tasks]) => [
      key,
      sortTasks(tasks, order).sort((one, other) => placeOf(one) - placeOf(other)),
    ]),
  )
}

/** What a list is sorted by after somebody has chosen a column. */
export function toggleTaskSort(current: unknown, direction: unknown, chosen: unknown) {
  const field = normalizeSortField(chosen)
  if (field === normalizeSortField(current))
    return { field, direction: direction === 'asc' ? ('desc' as const) : ('asc' as const) }
  return { field, direction: DESCENDING_FIRST_SORT_FIELDS.includes(field) ? ('desc' as const) : ('asc' as const) }
}

/** The statuses that a list shows, by their keys. None means all. */
export const normalizeStatusFilters = (statuses: unknown) =>
  [...new Set([statuses].flat().map(statusKey))].filter(key => key && key !== 'all').slice(0, MAX_STATUS_FILTERS)

export function toggleStatusFilter(filters: readonly string[], status: string) {
  const key = statusKey(status)
  if (!key || key === 'all') return []
  const keys = normalizeStatusFilters([...filters])
  return keys.includes(key) ? keys.filter(each => each !== key) : [...keys, key]
}

export function statusFilterPredicate(filters: readonly string[]) {
  const keys = normalizeStatusFilters([...filters])
  return (status: unknown) => !keys.length || keys.includes(statusKey(status))
}
