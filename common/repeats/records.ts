import type { AutomationSchedule } from '#common/automations/schedule.ts'
import type { Day } from '#common/core/days.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** Makes a task anew again and again. It lies in the newest of these tasks. */
    RepeatRule: {
      task_id: string
      /** Rises with each change by a person. */
      version: number
      schedule: AutomationSchedule
      is_active: boolean
      /** In whose name the tasks are made. */
      user_email: string
      /** The day of the schedule for which its task is there, by which the days of the next one follow. */
      occurs_on: Day
      /** Since when its task has the days of that one. Whoever changes them later means no other task. Null: since there is the rule. */
      planned_at?: string | null
      /** When the next task comes. Null while that waits for the completion of this one. */
      next_run: string | null
      /** When that is made, if it begins before its time, or one of its reminders is to ring by then. */
      begins_at?: string | null
      /** How many it has made. */
      runs: number
    }
  }
}
