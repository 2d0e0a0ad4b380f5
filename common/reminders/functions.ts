import { change } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { ReminderAnchor } from '#common/reminders/reminderTimes.ts'

export interface ReminderRequest extends Pick<Records['Reminder'], 'source_id' | 'title'> {
  /** Of "own" ones there is none. */
  task_id?: string
  /** Those of meetings come by themselves. */
  source_type: Exclude<Records['Reminder']['source_type'], 'meeting'>
  /** An instant, or else a day of the task. */
  remind_at?: string
  anchor?: ReminderAnchor
  offset_hours?: number
  timezone?: string
  /** Takes the place of this one. */
  reminder_id?: string
}

/** Reminds the caller of a task, or of what they have written. */
export const createReminder = change<(input: ReminderRequest) => RecordOf<'Reminder'>>({ cooldownMs: 0 })

/** Takes a reminder back. */
export const manageReminder = change<(input: { action: 'delete'; reminder_id: string }) => { deleted: boolean }>()
