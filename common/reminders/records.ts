import type { ReminderAnchor } from '#common/reminders/reminderTimes.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** What a person wants to be told at a certain time. It is theirs alone. */
    Reminder: {
      /** Those of a meeting, and of what people only note for themselves, have none. */
      task_id?: string | null
      /** A day of the task, the task at a fixed time, a comment in it or a change of it. "own": what somebody has written themselves. */
      source_type: 'task_date' | 'task' | 'task_comment' | 'task_activity' | 'meeting' | 'own'
      source_id: string
      /** What it is about, in the words of the task. Those of a comment stand only there. */
      title: string
      /** The meeting, or its series: after each one it moves on to the next. */
      meeting_id?: string | null
      minutes_before?: number | null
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
