import type { Day } from '#common/core/days.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** What a person wants to do on a day. Nobody else sees it. */
    DailyPlan: {
      plan_date: Day
      /** In the order in which they were added. */
      task_ids: string[]
    }
    /** Something that a person does again and again. On each of its days it becomes a task of their own list. */
    PersonalRoutine: {
      title: string
      cadence: 'daily' | 'weekdays' | 'weekly' | 'custom'
      /** Of a weekly one, from 0 for Sunday. Without it that is Monday. */
      weekday?: number | null
      /** Of a custom one. */
      weekdays?: number[] | null
      estimate_minutes?: number | null
      priority?: string | null
      /** False stops it. */
      active: boolean
      /** The last day that has its task. Only the server sets it. */
      last_generated_on?: Day | null
    }
  }
}
