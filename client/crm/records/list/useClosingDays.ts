import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { ClosingPeriod, WantedRecords } from '#common/crm/records/list/recordFilters.ts'

export function useClosingNames(): Record<ClosingPeriod, string> {
  const t = useText()
  return {
    OVERDUE: t('Overdue'),
    THIS_WEEK: t('This week'),
    THIS_MONTH: t('This month'),
    NEXT_MONTH: t('Next month'),
  }
}

/** The days of a period, in the calendar by which the workspace counts. */
export function useClosingDays(period: ClosingPeriod | undefined, today: Day): WantedRecords['days'] {
  const { weekStart, visibleMonth, nextMonth } = useCalendarPeriods()
  if (!period) return
  if (period === 'OVERDUE') return ['', addDays(today, -1)]
  if (period === 'THIS_WEEK') return [weekStart(today), addDays(weekStart(today), 6)]
  const { start, end } = visibleMonth(period === 'THIS_MONTH' ? today : nextMonth(today))
  return [start, addDays(end, -1)]
}
