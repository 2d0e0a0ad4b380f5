import type { GanttDates } from '#client/tasks/views/gantt/ganttDates.ts'
import { type CalendarPeriods, readDay } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'

/** How much of the time a chart shows at once. */
export const GANTT_SCALES = ['week', 'month', 'quarter'] as const
export type GanttScale = (typeof GANTT_SCALES)[number]

/** From its first to its last day. */
export interface GanttPeriod {
  start: Day
  end: Day
}

export const periodLength = ({ start, end }: GanttPeriod) => daysBetween(start, end) + 1

/** The period of the calendar in which a day lies. */
export function ganttPeriod(day: Day, scale: GanttScale, calendar: CalendarPeriods): GanttPeriod {
  if (scale === 'week') {
    const start = calendar.weekStart(day)
    return { start, end: addDays(start, 6) }
  }
  const months = scale === 'quarter' ? 3 : 1
  const gone = (readDay(day, calendar.calendar)[1] - 1) % months
  const start = calendar.shiftMonth(day, -gone)
  return { start, end: addDays(calendar.shiftMonth(start, months), -1) }
}

/** The first day of the next period, or of the one before. */
export function ganttShiftPeriod(day: Day, scale: GanttScale, direction: 1 | -1, calendar: CalendarPeriods) {
  const { start, end } = ganttPeriod(day, scale, calendar)
  return direction > 0 ? addDays(end, 1) : ganttPeriod(addDays(start, -1), scale, calendar).start
}

/** Where a task stands within a period, in percent of it, or nothing if it lies outside. */
export function ganttBarGeometry({ start, end }: GanttDates, period: GanttPeriod) {
  if (!start || !end || end < period.start || start > period.end) return
  const length = periodLength(period)
  const first = Math.max(0, daysBetween(period.start, start))
  const last = Math.min(length, daysBetween(period.start, end) + 1)
  return {
    left: (first / length) * 100,
    width: ((last - first) / length) * 100,
    clippedStart: start < period.start,
    clippedEnd: end > period.end,
  }
}

/** A few days at equal distances, with which a longer time can be read. */
export function ganttRangeTicks(period: GanttPeriod) {
  const total = periodLength(period)
  const step = Math.ceil(total / 10)
  return { step, days: Array.from({ length: Math.ceil(total / step) }, (_, at) => addDays(period.start, at * step)) }
}
