import type { PageSearchOf } from '#common/core/search.ts'
import type { TaskPriority } from '#common/tasks/priorities.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { SortDirection, TaskSortField } from '#common/tasks/taskListSorting.ts'

interface Ordered {
  sortField: TaskSortField
  sortDirection: SortDirection
  /** In their order. */
  statuses: readonly StatusRecord[]
  /** The most important first. */
  priorities: readonly Pick<TaskPriority, 'value'>[]
  /** Those that the tasks can be planned for. */
  sprints?: readonly { id: string; name: string }[]
}

const stored = {
  name: 'title',
  type: 'task_type',
  created: 'created_date',
  updated: 'updated_date',
  assignee: 'assignee_email',
  due: 'due_date',
  priority: 'priority',
  status: 'status',
  tags: 'tags',
  comments: 'comment_count',
  files: 'attachments',
  sprint: 'sprint_id',
} as const satisfies Record<TaskSortField, string>

/** "Sprint 2" comes before "Sprint 10". */
const byName = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' })

/** The order in which the server reads tasks page by page. Those without a value come last in both directions. */
export function taskSearchOrder({
  sortField,
  sortDirection,
  statuses,
  priorities,
  sprints = [],
}: Ordered): Pick<PageSearchOf<'Task'>, 'sort' | 'order'> {
  const field = stored[sortField]
  const isDescending = sortDirection === 'desc'
  const lists = {
    status: () => statuses.map(({ value }) => value ?? ''),
    priority: () => priorities.map(({ value }) => value).toReversed(),
    sprint: () => sprints.toSorted((one, other) => byName.compare(one.name, other.name)).map(({ id }) => id),
  }
  if (sortField === 'status' || sortField === 'priority' || sortField === 'sprint') {
    const values = lists[sortField]()
    return { sort: field, order: isDescending ? values.toReversed() : values }
  }
  const sort = isDescending ? (`-${field}` as const) : field
  if (sortField === 'files') return { sort, order: 'count' }
  return sortField === 'created' || sortField === 'updated' ? { sort } : { sort, order: 'missing last' }
}
