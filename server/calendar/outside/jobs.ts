import { job } from '#server/core/jobs/jobs.ts'

/** A meeting or a task, as somebody has it in their calendar. */
export interface Item {
  account: string
  type: 'meeting' | 'task'
  id: string
}

/** Brings the copies of a meeting or task in the outside calendars of one person up to date. */
export const copyItem = job<Item>('copyToCalendars', { mostAtOnce: 20 })

/** Reads a connected calendar. `isAll`: also what has not changed since the last time, as far as the provider says that. */
export const pullCalendar = job<{ account: string; id: string; isAll?: boolean }>('pullCalendar', { mostAtOnce: 20 })

/** Copies what is still to come into a calendar that was just connected. */
export const copyAll = job<{ account: string }>('copyAllToCalendars')

/** Lets go of what came from a calendar that was disconnected. */
export const forgetCalendar = job<{ account: string; id: string }>('forgetCalendar', { mostAtOnce: 5 })
