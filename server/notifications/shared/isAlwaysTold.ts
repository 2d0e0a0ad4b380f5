import type { Telling } from '#server/notifications/shared/notify.ts'

/** What people want to know at that very time. Later it is of no use. */
const REMINDERS = ['MEETING_REMINDER', 'REMINDER']

/** Warnings about an account, reminders, and what a colleague was allowed to insist on, reach people also while they focus. */
export const isAlwaysTold = ({ event, type, isUrgent }: Pick<Telling, 'event' | 'type' | 'isUrgent'>) =>
  !!isUrgent || event === 'security' || REMINDERS.includes(type)
