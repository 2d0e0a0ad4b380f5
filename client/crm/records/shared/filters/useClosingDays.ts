import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/records/shared/filters/copy.ts'
import { createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { calendarOfWorkspace, normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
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

/** The days of a period, in the calendar by which the workspace counts: a file or segment with this filter holds the same. */
export function useClosingDays(period: ClosingPeriod | undefined, today: Day): WantedRecords['days'] {
  const [stored] = useRecords('WorkspaceSchedule', period ? { limit: 1 } : null).records
  const calendar = calendarOfWorkspace(stored?.default_calendar, normalizeWorkspaceSchedule(stored, 'UTC'))
  const periods = useMemo(() => createCalendarPeriods('en', calendar), [calendar])
  return closingDays(period, today, periods)
}
