import type { Day } from '#common/core/days.ts'
import type { Records } from '#common/core/records.ts'

type Routine = Pick<Records['PersonalRoutine'], 'active' | 'cadence' | 'weekday' | 'weekdays'>

const MONDAY = 1

/** Whether a routine makes a task on this day. */
export function isRoutineDueOn({ active, cadence, weekday, weekdays }: Routine, day: Day) {
  const today = new Date(day).getUTCDay()
  const isDue = {
    daily: true,
    weekdays: today > 0 && today < 6,
    weekly: today === (weekday ?? MONDAY),
    custom: !!weekdays?.includes(today),
  }
  return active && isDue[cadence]
}
