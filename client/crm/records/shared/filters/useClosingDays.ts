import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { useText } from '#client/crm/records/shared/filters/copy.ts'
import type { Day } from '#common/core/days.ts'
import { closingDays } from '#common/crm/records/list/closingDays.ts'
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
  return closingDays(period, today, useCalendarPeriods())
}
