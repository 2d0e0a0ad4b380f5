import type { RecordOf } from '#common/core/records.ts'

interface ReadTasks {
  /** By the day on which they are due, and those without one at the end. */
  records: readonly RecordOf<'Task'>[]
  hasMore: boolean
}

const dayOf = (task?: RecordOf<'Task'>) => task?.due_date?.slice(0, 10) ?? ''

/** The day until which a list is read, or nothing if only tasks without a day can follow. */
export const lastDayOf = ({ records, hasMore }: ReadTasks) => (hasMore ? dayOf(records.at(-1)) : '')

/**
 * Joins lists that are read as far as different days. Only the days that all of them know are whole: later ones would get more
 * tasks between those that show already.
 */
export function joinByDay(lists: readonly ReadTasks[]) {
  const lastDay = lists.map(lastDayOf).filter(Boolean).toSorted()[0]
  const isKnown = (task: RecordOf<'Task'>) => !lastDay || (!!task.due_date && dayOf(task) <= lastDay)
  const tasks = lists.flatMap(({ records }) => records.filter(isKnown))
  return { lastDay, tasks: [...new Map(tasks.map(task => [task.id, task])).values()] }
}
