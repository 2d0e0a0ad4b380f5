import { useRecords } from '#client/core/data/useRecords.ts'
import { useSortedTasks } from '#client/tasks/rows/useSortedTasks.ts'
import { type TaskOrder, useTaskTable } from '#client/tasks/shared/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'

/** The order in which the server reads a list, if it knows the one that is wanted. Else the whole list is put in order here. */
function orderOfPages({ sortField, sortDirection }: TaskOrder) {
  const stored = { created: 'created_date', updated: 'updated_date', name: 'title', due: 'due_date' } as const
  const field = stored[sortField as keyof typeof stored]
  const isDescending = sortDirection === 'desc'
  // Backwards the server begins with tasks that are due at no time.
  if (!field || (sortField === 'due' && isDescending)) return { isWhole: true, sort: '-created_date' } as const
  return { isWhole: false, sort: isDescending ? (`-${field}` as const) : field }
}

/** The tasks of a list that came with its first page, for the sections of which they are a part. */
export interface ListedTasks {
  listId: string
  /** Which tasks these are, if not those of the list. */
  query?: SearchOf<'Task'>['query']
  where?: SearchOf<'Task'>['where']
  /** The newest of them. */
  newest: readonly RecordOf<'Task'>[]
}

export interface SectionOfTasks extends ListedTasks {
  /** Only tasks with one of these statuses. */
  values?: readonly string[]
  /** How many there are. */
  count: number
}

export const FIRST_PAGE = 100

/** The tasks of a section, in their order. Those that have not come with the list are read page after page. */
export function useSectionTasks({ listId, query, where, newest, values, count }: SectionOfTasks) {
  const { isWhole, sort } = orderOfPages(useTaskTable())
  const here = values ? newest.filter(({ status }) => values.includes(status ?? '')) : newest
  const isHere = here.length >= count
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords(
    'Task',
    isHere
      ? null
      : {
          query: {
            ...(query ?? { list_id: listId, parent_task_id: null, is_archived: false }),
            ...(values && { status: [...values] }),
          },
          where,
          sort,
          projection: 'task_list',
          limit: isWhole ? 500 : FIRST_PAGE,
        },
    { isWhole },
  )
  const isBeginning = isLoading && !isWhole && sort === '-created_date'
  const tasks = useSortedTasks(isHere || isBeginning ? here : records, !isHere && !isWhole)
  return { tasks, isLoading, error, reload, loadMore: hasMore && !isWhole ? loadMore : undefined }
}
