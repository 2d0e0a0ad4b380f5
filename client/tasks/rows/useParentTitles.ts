import { useMemo } from 'react'
import { useSteady } from '#client/core/data/useSteady.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import type { RecordOf } from '#common/core/records.ts'

/**
 * What the tasks are called in which these lie, by their ids. They may be given to somebody else, and stand nowhere here. It
 * stays the same map until one of them has another title.
 */
export function useParentTitles(tasks: readonly RecordOf<'Task'>[]) {
  const { here, elsewhere } = useMemo(() => {
    const ids = new Set(tasks.flatMap(({ parent_task_id }) => parent_task_id ?? []))
    const here = tasks.filter(({ id }) => ids.delete(id))
    return { here, elsewhere: [...ids].toSorted() }
  }, [tasks])
  const { records } = useSteady(useTasksById(elsewhere))
  const titles = useMemo(
    () => JSON.stringify([...here, ...records].map(({ id, title }) => [id, title])),
    [here, records],
  )
  return useMemo(() => new Map(JSON.parse(titles) as [id: string, title: string][]), [titles])
}
