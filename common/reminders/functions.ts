import { change } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { ReminderAnchor } from '#common/reminders/reminderTimes.ts'

export interface ReminderRequest extends Pick<Records['Reminder'], 'task_id' | 'source_type' | 'source_id' | 'title'> {
  /** An instant, or else a day of the task. */
  remind_at?: string
  anchor?: ReminderAnchor
  offset_hours?: number
  timezone?: string
  /** Takes the place of this one. */
  reminder_id?: string
}

/** Reminds the caller of a task. */
export const createReminder = change<(input: ReminderRequest) => RecordOf<'Reminder'>>({ cooldownMs: 0 })

/** Takes a reminder back. */
export const manageReminder = change<(input: { action: 'delete'; reminder_id: string }) => { deleted: boolean }>()
