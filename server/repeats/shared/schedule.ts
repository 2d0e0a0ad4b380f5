import { z } from 'zod'
import {
  type AutomationSchedule,
  DAY_FREQUENCIES,
  DAY_OFF_POLICIES,
  DISAMBIGUATIONS,
  INVALID_DATE_POLICIES,
  MISFIRE_POLICIES,
  MOST_CATCH_UP,
  OVERLAP_POLICIES,
  SCHEDULE_CALENDARS,
  SCHEDULE_FREQUENCIES,
} from '#common/automations/schedule.ts'
import { day, dayTime, timeZone } from '#server/core/inputs.ts'
import type { Shape } from '#server/core/records/rules.ts'

const weekday = z.int().min(1).max(7)
const some = (most: number) => z.array(z.int().min(1).max(most)).min(1).max(most)

/** What only rules say. */
const policies = {
  workingDay: z.enum(DAY_OFF_POLICIES).optional(),
  invalidDate: z.enum(INVALID_DATE_POLICIES).optional(),
  disambiguation: z.enum(DISAMBIGUATIONS).optional(),
  misfire: z.enum(MISFIRE_POLICIES).optional(),
  maxCatchUp: z.int().min(1).max(MOST_CATCH_UP).optional(),
  overlap: z.enum(OVERLAP_POLICIES).optional(),
  mode: z.literal('CREATE').optional(),
}
const fields: Shape<Omit<AutomationSchedule, keyof typeof policies>> = {
  version: z.literal(1),
  frequency: z.enum(SCHEDULE_FREQUENCIES),
  interval: z.int().min(1).max(1000),
  timezone: timeZone,
  calendar: z.enum(SCHEDULE_CALENDARS),
  startDate: day,
  time: dayTime,
  monthDays: some(31),
  weekdays: some(7),
  months: some(12),
  lastDay: z.boolean(),
  nthWeekday: z.object({ ordinal: z.union([z.literal(-1), z.int().min(1).max(5)]), weekday }).nullable(),
  excludedDates: z.array(day).max(1000),
  endDate: day.nullable(),
  count: z.int().min(1).max(10_000).nullable(),
}
/** As people send it for a rule. */
export const schedule = z.object({ ...fields, ...policies } satisfies Shape<AutomationSchedule>)
/** What repeats has days of its own. */
export const daySchedule = z.object({ ...fields, frequency: z.enum(DAY_FREQUENCIES) })
