import type { AutomationSchedule } from '#common/automations/schedule.ts'

/** How a task repeats: in a month that lacks its day, it comes on the last one. Only rules ask people what becomes of it. */
export const taskSchedule = (schedule: AutomationSchedule): AutomationSchedule => ({ ...schedule, invalidDate: 'LAST' })

/** Whether some months may lack the day that was chosen. */
export const canLackDay = ({ frequency, lastDay, nthWeekday, monthDays }: AutomationSchedule) =>
  ['MONTHLY', 'QUARTERLY', 'YEARLY'].includes(frequency) && !lastDay && !nthWeekday && monthDays.some(day => day > 28)
