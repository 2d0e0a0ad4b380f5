import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ScrumConfig } from '#common/sprints/records.ts'
import { sprintEnd, todayInZone } from '#common/sprints/scrumRules.ts'

/** When a sprint ends that begins on this day. */
export function endOfSprint(start: Day, { cadence, custom_days }: ScrumConfig) {
  try {
    return sprintEnd(start, cadence, custom_days)
  } catch {
    return sprintEnd(start, '7')
  }
}

/** The next sprint begins when the last one is over, and not in the past. */
export function proposeDates(sprints: readonly RecordOf<'Sprint'>[], config: ScrumConfig) {
  // Of one that was closed early, the days that were left are free.
  const lastDayOf = ({ end_date, finished_at, timezone }: RecordOf<'Sprint'>) => {
    const closed = finished_at ? todayInZone(timezone, new Date(finished_at)) : end_date
    return closed < end_date ? addDays(closed, -1) : end_date
  }
  const last = sprints
    .filter(({ status }) => status !== 'cancelled')
    .map(lastDayOf)
    .toSorted()
    .at(-1)
  const today = todayInZone(config.timezone)
  const next = last ? addDays(last, 1) : config.first_start_date
  const start_date = next > today ? next : today
  return { start_date, end_date: endOfSprint(start_date, config) }
}
