import { useEffect, useMemo } from 'react'
import { type RecordList, useRecords } from '#client/core/data/useRecords.ts'
import { useToday } from '#client/core/text/clock.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'

/** Those, too, of which the server has not said yet what their new status means. */
const open = { where: [{ field: 'is_completed', texts: ['true'], isNot: true }] } satisfies SearchOf<'Task'>
const soonest = { ...open, sort: 'due_date', projection: 'task_list', limit: 200 } as const
const latest = { sort: '-updated_date', projection: 'task_list', limit: 100 } as const

const dayOf = (task?: RecordOf<'Task'>) => task?.due_date?.slice(0, 10) ?? ''

/**
 * What somebody has made or is assigned to, by when it is due. All that is due until today is there, and `loadMore` reads on
 * from day to day.
 */
export function useDueTasks(email: string, { withFinished }: { withFinished: boolean }) {
  const today = useToday()
  const made = { created_by: email, is_archived: false }
  const assigned = { assignee_emails: email as never, is_archived: false }
  const unfinished = [
    useRecords('Task', { query: made, ...soonest }),
    useRecords('Task', { query: assigned, ...soonest }),
  ]
  const finished = [
    useRecords('Task', withFinished ? { query: { ...made, is_completed: true }, ...latest } : null),
    useRecords('Task', withFinished ? { query: { ...assigned, is_completed: true }, ...latest } : null),
  ]

  /** Of two lists that are read as far as different days, only the days that both know are whole. */
  const lastDayOf = ({ hasMore, records }: RecordList<'Task'>) => (hasMore ? dayOf(records.at(-1)) : '')
  const lastDay = unfinished.map(lastDayOf).filter(Boolean).toSorted()[0]
  const readOn = () => {
    for (const list of unfinished) if (list.hasMore && (!lastDay || lastDayOf(list) === lastDay)) list.loadMore()
  }
  const isMissingToday = !!lastDay && lastDay <= today && !unfinished.some(({ error }) => error)
  useEffect(() => {
    if (isMissingToday) readOn()
  })

  const read = [...unfinished, ...finished]
  const [madeOpen, assignedOpen, madeFinished, assignedFinished] = read.map(({ records }) => records)
  const tasks = useMemo(() => {
    const isWhole = (task: RecordOf<'Task'>) => !lastDay || (!!task.due_date && dayOf(task) <= lastDay)
    const known = new Map<string, RecordOf<'Task'>>()
    for (const task of [...madeOpen!, ...assignedOpen!].filter(isWhole)) known.set(task.id, task)
    for (const task of [...madeFinished!, ...assignedFinished!]) known.set(task.id, task)
    return [...known.values()]
  }, [madeOpen, assignedOpen, madeFinished, assignedFinished, lastDay])

  const loadMore = () => {
    readOn()
    for (const list of finished) if (list.hasMore) list.loadMore()
  }
  return {
    tasks,
    /** The last day that is whole, if others follow. */
    lastDay,
    hasMore: read.some(({ hasMore }) => hasMore),
    loadMore,
    isLoading: unfinished.some(({ isLoading }) => isLoading),
    error: read.find(({ error }) => error)?.error ?? null,
    reload: () => read.forEach(({ reload }) => reload()),
  }
}
