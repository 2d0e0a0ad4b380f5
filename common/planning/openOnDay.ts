import type { Day } from '#common/core/days.ts'
import type { PlanningRow } from '#common/planning/planningData.ts'

/** Whether there was still something to do at the end of a day. */
export function openOnDay({ created_day, completed, completed_day, events }: PlanningRow, day: Day | null | undefined) {
  if (!day || !created_day || created_day > day) return false
  // The first change after that day knows what was before it.
  const next = events.find(event => event.field === 'status' && event.day > day)
  return next ? next.from === false : !completed || completed_day > day
}
