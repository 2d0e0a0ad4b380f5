import type { CalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { ClosingPeriod, WantedRecords } from '#common/crm/records/list/recordFilters.ts'

type Calendar = Pick<CalendarPeriods, 'weekStart' | 'visibleMonth' | 'nextMonth'>

/** The days of a period, as some calendar counts weeks and months. */
export function closingDays(
  period: ClosingPeriod | undefined,
  today: Day,
  { weekStart, visibleMonth, nextMonth }: Calendar,
): WantedRecords['days'] {
  if (!period) return
  if (period === 'OVERDUE') return ['', addDays(today, -1)]
  if (period === 'THIS_WEEK') return [weekStart(today), addDays(weekStart(today), 6)]
  const { start, end } = visibleMonth(period === 'THIS_MONTH' ? today : nextMonth(today))
  return [start, addDays(end, -1)]
}
