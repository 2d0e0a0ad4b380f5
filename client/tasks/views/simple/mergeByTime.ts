import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>

/** When a task stands in a timeline: it begins then, or is due, or was last changed. */
export const timeOfTask = ({ start_date, due_date, updated_date }: Task) => start_date || due_date || updated_date

interface Part {
  /** In order of time, as far as they are loaded. */
  records: readonly Task[]
  hasMore: boolean
}

/**
 * One line out of several that are loaded page by page. It ends where the first of them has not gone on yet, since what comes
 * there may belong before the others. `next` are those that must go on.
 */
export function mergeByTime<P extends Part>(parts: readonly P[]) {
  const ends = parts.map(({ records, hasMore }) => {
    const last = records.at(-1)
    return hasMore && last ? Date.parse(timeOfTask(last)) : Infinity
  })
  const end = Math.min(...ends)
  const timed = parts.flatMap(({ records }) => records.map(task => ({ task, time: Date.parse(timeOfTask(task)) || 0 })))
  return {
    tasks: timed
      .filter(({ time }) => time <= end)
      .sort((one, other) => one.time - other.time)
      .map(({ task }) => task),
    next: parts.filter((_, at) => ends[at] === end && end < Infinity),
  }
}
