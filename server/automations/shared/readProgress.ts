import { type AutomationSchedule, type ScheduleProgress, stepOf } from '#common/automations/schedule.ts'
import { readRunDays } from '#server/automations/queries.ts'
import type { Reading } from '#server/core/feature.ts'

/** Which runs of a rule count for its schedule. */
export const countedRuns = (id: string, schedule: AutomationSchedule) => ({
  id,
  since: schedule.startDate,
  isOften: stepOf(schedule) > 0,
})

/** How often a rule has run on its schedule, and on which day last. */
export async function readProgress(
  c: Pick<Reading, 'queries'>,
  rule: string,
  schedule: AutomationSchedule,
): Promise<ScheduleProgress> {
  const [progress] = await readRunDays(c.queries, [countedRuns(rule, schedule)])
  return progress ?? { runs: 0 }
}
