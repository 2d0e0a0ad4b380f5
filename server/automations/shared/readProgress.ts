import type { AutomationSchedule, ScheduleProgress } from '#common/automations/schedule.ts'
import { readRunDays } from '#server/automations/queries.ts'
import type { Reading } from '#server/core/feature.ts'

/** On which days a rule has run on its schedule. */
export async function readProgress(
  c: Pick<Reading, 'queries'>,
  rule: string,
  { startDate: since }: AutomationSchedule,
): Promise<ScheduleProgress> {
  const [progress] = await readRunDays(c.queries, [{ id: rule, since }])
  return progress ?? { runs: 0 }
}
