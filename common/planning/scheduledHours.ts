import { isWorkday, normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'

/** "09:30" as hours. */
const hoursOf = (time: string) => Number(time.slice(0, 2)) + Number(time.slice(3)) / 60

/** For how many hours a workspace works from one day to another, both among them. */
export function scheduledHours(schedule: Partial<RecordOf<'WorkspaceSchedule'>>, from: Day, to: Day) {
  const working = normalizeWorkspaceSchedule(schedule, 'UTC')
  const [start, end] = [hoursOf(working.start_time), hoursOf(working.end_time)]
  let days = 0
  for (let day = from; day <= to; day = addDays(day, 1)) if (isWorkday(working, day)) days++
  return days * (end > start ? end - start : end + 24 - start) // a night shift ends on the next day
}
