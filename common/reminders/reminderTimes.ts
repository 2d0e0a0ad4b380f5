import { addDays, type Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import type { TaskFields } from '#common/tasks/records.ts'

const fields = { due: 'due_date', start: 'start_date', end: 'end_date' } as const

/** A day of a task that reminders can be tied to. */
export type ReminderAnchor = keyof typeof fields
export const REMINDER_ANCHORS = Object.keys(fields) as ReminderAnchor[]

export const anchorDay = (task: Partial<TaskFields>, anchor: ReminderAnchor): Day | null =>
  task[fields[anchor]]?.slice(0, 10) || null

/** When a reminder is due that is tied to a day. The day itself counts from nine o'clock in the time zone. */
export function reminderMoment(day: Day, offsetHours: number, timeZone: string) {
  // Whole days before it is nine o'clock too, also if the clocks have changed in between.
  const start = instantIn(timeZone, addDays(day, Math.trunc(offsetHours / 24)))
  return new Date(start.getTime() + (offsetHours % 24) * 3_600_000)
}
