import { useRecords } from '#client/core/data/useRecords.ts'
import { mergeByTime } from '#client/tasks/views/simple/mergeByTime.ts'
import type { PageSearchOf } from '#common/core/search.ts'

const PAGE = 100

/** These tasks in order of time. No server sorts by whichever date there is, so each kind of date is a list of its own. */
export function useTimeline(search: PageSearchOf<'Task'>) {
  const some = { ...search, projection: 'task_list', limit: PAGE }
  const has = (field: 'start_date' | 'due_date') => [...(search.where ?? []), { field, texts: [''], isNot: true }]
  const begun = useRecords('Task', { ...some, where: has('start_date'), sort: 'start_date' })
  const due = useRecords('Task', {
    ...some,
    query: { ...search.query, start_date: null },
    where: has('due_date'),
    sort: 'due_date',
  })
  const undated = useRecords('Task', {
    ...some,
    query: { ...search.query, start_date: null, due_date: null },
    sort: 'updated_date',
  })
  const parts = [begun, due, undated]
  const isLoading = parts.some(part => part.isLoading)
  const { tasks, next } = mergeByTime(isLoading ? [] : parts)
  return {
    tasks,
    isLoading,
    error: parts.find(({ error }) => error)?.error ?? null,
    reload: () => parts.forEach(({ reload }) => reload()),
    loadMore: next.length ? () => next.forEach(({ loadMore }) => loadMore()) : undefined,
  }
}
