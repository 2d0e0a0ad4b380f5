import { useRecords } from '#client/core/data/useRecords.ts'
import { useSortedTasks } from '#client/tasks/rows/useSortedTasks.ts'
import { useTaskOrder } from '#client/tasks/rows/useTaskOrder.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'

/** The tasks of a list that came with its first page, for the sections of which they are a part. */
export interface ListedTasks {
  listId: string
  /** Which tasks these are, if not those of the list. */
  query?: SearchOf<'Task'>['query']
  /** By what else the newest ones have been chosen. Those that are read later keep to it too. */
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
  const order = useTaskOrder({ list_id: listId, space_id: newest[0]?.space_id })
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
          ...order,
          projection: 'task_list',
          limit: FIRST_PAGE,
        },
  )
  const isBeginning = isLoading && order.sort === '-created_date'
  const tasks = useSortedTasks(isHere || isBeginning ? here : records, !isHere)
  return { tasks, isLoading, error, reload, loadMore: hasMore ? loadMore : undefined }
}
