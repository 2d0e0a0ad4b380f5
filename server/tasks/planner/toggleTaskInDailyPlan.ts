import type { InputOf } from '#common/core/functions.ts'
import { changePlan } from '#common/tasks/planner/changePlan.ts'
import type * as functions from '#common/tasks/planner/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

export async function toggleTaskInDailyPlan(
  { plan_date, ...change }: InputOf<typeof functions.toggleTaskInDailyPlan>,
  c: Changing,
) {
  const { workspace, account } = c.caller
  const id = fixedId('daily-plan', workspace, account, plan_date)
  // Two devices may begin the same day: the later one gets the plan that is there.
  const plan = await c.asSystem.create('DailyPlan', { id, plan_date, task_ids: [] })
  return c.asSystem.update('DailyPlan', plan.id, ({ task_ids }) => ({ task_ids: changePlan(task_ids, change) }))
}
