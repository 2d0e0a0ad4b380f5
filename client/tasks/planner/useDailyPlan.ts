import { startTransition, useOptimistic } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/tasks/planner/copy.ts'
import { toggleTaskInDailyPlan } from '#client/tasks/planner/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { Day } from '#common/core/days.ts'
import { changePlan } from '#common/tasks/planner/changePlan.ts'

const nothing: string[] = []

/** What somebody wants to do on a day. A change shows at once, and goes again if it could not be saved. */
export function useDailyPlan(plan_date: Day) {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('DailyPlan', { query: { plan_date }, limit: 1 })
  const [taskIds, foresee] = useOptimistic(records[0]?.task_ids ?? nothing, changePlan)
  return {
    taskIds,
    isLoading,
    error,
    reload,
    toggle: (task_id: string) => {
      const change = { task_id, is_planned: !taskIds.includes(task_id) }
      startTransition(async () => {
        foresee(change)
        const save = () => toggleTaskInDailyPlan({ plan_date, ...change })
        await attempt(save, { failed: t('Could not save today’s plan') })
      })
    },
  }
}
