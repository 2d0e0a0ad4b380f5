import { useEffect, useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useAssignedMarks } from '#client/interactions/shared/useAssignedMarks.ts'
import { joinByDay, lastDayOf } from '#client/tasks/my-tasks/joinByDay.ts'
import { useNotPutAway } from '#client/ui/destination/useNotPutAway.ts'
import type { SearchOf } from '#common/core/search.ts'
import { assignedTo } from '#common/interactions/work/assignedTo.ts'

/** Those, too, of which the server has not said yet what their new status means. */
const open = { where: [{ field: 'is_completed', texts: ['true'], isNot: true }] } satisfies SearchOf<'Task'>
const soonest = { sort: 'due_date', projection: 'task_list', limit: 200 } as const
const latest = { sort: '-updated_date', projection: 'task_list', limit: 100 } as const

interface DueOptions {
  withFinished: boolean
  /** Reads on by itself to the last day, for a view that says how many there are. */
  isWhole: boolean
}

/**
 * What somebody has made or is assigned to, by when it is due. All that is due until today is there, and `loadMore` reads on
 * from day to day.
 */
export function useDueTasks(email: string, { withFinished, isWhole }: DueOptions) {
  const today = useToday()
  const byThem = { created_by: email, is_archived: false }
  const theirs = assignedTo(useAssignedMarks(email))
  const forThem = { ...theirs.query, is_archived: false }
  const where = [...open.where, ...useNotPutAway()]
  const openMade = useRecords('Task', { query: byThem, ...soonest, where }, { isWhole })
  const openAssigned = useRecords(
    'Task',
    { query: forThem, ...soonest, where: [...where, ...theirs.where] },
    { isWhole },
  )
  const doneMade = useRecords('Task', withFinished ? { query: { ...byThem, is_completed: true }, ...latest } : null)
  const doneAssigned = useRecords(
    'Task',
    withFinished ? { query: { ...forThem, is_completed: true }, where: theirs.where, ...latest } : null,
  )
  const unfinished = [openMade, openAssigned]
  const finished = [doneMade, doneAssigned]
  const read = [...unfinished, ...finished]

  const { records: made, hasMore: hasMoreMade } = openMade
  const { records: assigned, hasMore: hasMoreAssigned } = openAssigned
  const { lastDay, tasks: known } = useMemo(
    () =>
      joinByDay([
        { records: made, hasMore: hasMoreMade },
        { records: assigned, hasMore: hasMoreAssigned },
      ]),
    [made, hasMoreMade, assigned, hasMoreAssigned],
  )
  const [finishedMade, finishedAssigned] = [doneMade.records, doneAssigned.records]
  const tasks = useMemo(
    () => [...new Map([...known, ...finishedMade, ...finishedAssigned].map(task => [task.id, task])).values()],
    [known, finishedMade, finishedAssigned],
  )
  const readOn = () => {
    for (const list of unfinished) if (list.hasMore && (!lastDay || lastDayOf(list) === lastDay)) list.loadMore()
  }
  const loadMore = () => {
    readOn()
    for (const list of finished) if (list.hasMore) list.loadMore()
  }
  const isMissingToday = !!lastDay && lastDay <= today && !unfinished.some(({ error }) => error)
  useEffect(() => {
    if (isMissingToday) readOn()
  })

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
