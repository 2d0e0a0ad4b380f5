import type { Day } from '#common/core/days.ts'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Answers the caller's plan for a day. The first one to ask begins it. */
export const startDailyPlan = change<(input: { plan_date: Day }) => RecordOf<'DailyPlan'>>({ cooldownMs: 0 })

/** Makes the task of a routine for a day on which it is due, if there was none yet. */
export const materializeRoutine = change<(input: { routine_id: string; day: Day }) => RecordOf<'PersonalRoutine'>>({
  cooldownMs: 0,
})
