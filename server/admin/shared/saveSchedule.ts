import { z } from 'zod'
import type { CalendarChoice } from '#common/calendar/records.ts'
import {
  mostHolidays,
  normalizeWorkDays,
  validateScheduleDraft,
  WORK_DAY_KEYS,
  type WorkSchedule,
} from '#common/calendar/workSchedule.ts'
import { saveWorkspaceRecord } from '#server/admin/shared/saveWorkspaceRecord.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { dayTime, timeZone } from '#server/core/inputs.ts'

/** The fields of a `WorkSchedule`. */
export const scheduleFields = {
  timezone: timeZone,
  work_days: z.array(z.enum(WORK_DAY_KEYS)),
  start_time: dayTime,
  end_time: dayTime.or(z.literal('24:00')),
  holidays: z.array(z.string()).max(mostHolidays),
}

/** Says when the workspace works. */
export function saveSchedule(c: Changing, schedule: WorkSchedule & { default_calendar?: CalendarChoice }) {
  const problem = validateScheduleDraft(schedule)
  if (problem) throw wrongInput(problem)
  const work_days = normalizeWorkDays(schedule.work_days)
  return saveWorkspaceRecord(c, 'WorkspaceSchedule', () => ({ ...schedule, work_days, timezone_source: 'workspace' }))
}
