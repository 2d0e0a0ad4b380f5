import { planningSum } from '#common/planning/planningDays.ts'

/** Tasks that are alike in these, such as those of one list or one person. */
export interface Tasks {
  by: readonly [isCompleted: string, isArchived: string, value: string]
  count: number
  counts?: { overdue?: number; inUse?: number }
}

export const isDone = ({ by: [isCompleted] }: Tasks) => isCompleted === 'true'
/** What was put away and never finished is no work any more. */
export const isOpenWork = (tasks: Tasks) => !isDone(tasks) && tasks.by[1] !== 'true'

/**
 * Of groups that also count what lies in no archived place (`inUse`, see `countInUse`): what was left undone elsewhere is no work any
 * more, and what was done there is.
 */
export const withoutLeft = <Group extends Tasks & { counts: { inUse: number } }>(groups: readonly Group[]) =>
  groups.map(group => (isDone(group) ? group : { ...group, count: group.counts.inUse }))

export function countTasks(tasks: readonly Tasks[]) {
  const open = tasks.filter(isOpenWork)
  return {
    open: planningSum(open.map(({ count }) => count)),
    overdue: planningSum(open.map(({ counts }) => counts?.overdue ?? 0)),
    completed: planningSum(tasks.filter(isDone).map(({ count }) => count)),
  }
}
