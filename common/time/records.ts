import type { Pay } from '#common/time/taskPay.ts'

/** Where a task lies, or has lain when it was deleted: there its time goes on counting. */
export interface TaskPlace {
  list_id?: string | null
  space_id?: string | null
  /** The task is its owner's alone. */
  is_personal?: boolean
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Time that somebody has worked on a task. `logged_seconds` of the task is the sum of these. */
    TimeEntry: TaskPlace & {
      task_id: string
      /** Whose time it is. */
      user_email: string
      start_at: string
      end_at: string
      duration_seconds: number
      is_billable: boolean
      note?: string | null
      source: 'timer' | 'manual'
    }
    /** What the work on a task earns. Only who may see the timesheets of others reads it. */
    TaskPay: Pay & { task_id: string }
    /** What somebody is working on right now: one for each person in a workspace. It becomes a `TimeEntry` when it stops. */
    RunningTimer: TaskPlace & {
      task_id: string
      /** As they were when it started. */
      task_number?: number | null
      task_title: string
      start_at: string
      is_billable: boolean
    }
  }
}
