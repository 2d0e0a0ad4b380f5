import type { ReminderAnchor } from '#common/reminders/reminderTimes.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** What a person wants to be told about a task at a certain time. It is theirs alone. */
    Reminder: {
      task_id: string
      /** A day of the task, the task at a fixed time, or a comment in it. */
      source_type: 'task_date' | 'task' | 'task_comment'
      source_id: string
      /** What it is about, in the words of the task or the comment. */
      title: string
      /** Null while the task lacks the day that it is tied to. */
      remind_at: string | null
      status: 'ACTIVE' | 'SENT'
      /** Of one that is tied to a day, which moves along with it. */
      anchor?: ReminderAnchor | null
      /** From nine o'clock on that day, negative before it. */
      offset_hours?: number | null
      timezone?: string | null
    }
  }
}
