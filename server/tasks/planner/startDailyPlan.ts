import type { Day } from '#common/core/days.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

/** Two devices that begin the same day get the same plan. */
export async function startDailyPlan({ plan_date }: { plan_date: Day }, c: Changing) {
  const { workspace, account } = c.caller
  const [plan] = await c.list('DailyPlan', { query: { plan_date }, limit: 1 })
  const id = fixedId('daily-plan', workspace, account, plan_date)
  return plan ?? c.asSystem.create('DailyPlan', { id, plan_date, task_ids: [] })
}
