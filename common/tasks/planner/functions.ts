import type { Day } from '#common/core/days.ts'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Puts a task at the end of the caller's plan for a day, or takes it out. Answers the whole plan. */
export const toggleTaskInDailyPlan = change<
  (input: { plan_date: Day; task_id: string; is_planned: boolean }) => RecordOf<'DailyPlan'>
>({ cooldownMs: 0 })

/** Makes the task of a routine for a day on which it is due, if there was none yet. */
export const materializeRoutine = change<(input: { routine_id: string; day: Day }) => RecordOf<'PersonalRoutine'>>({
  cooldownMs: 0,
})
