import type { CalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'

export const REPORT_PERIODS = ['MONTH', 'QUARTER', 'YEAR', 'LAST_QUARTER', 'LAST_YEAR', 'ALL'] as const
export type ReportPeriod = (typeof REPORT_PERIODS)[number]

/** The first and the last day of a period, as the reader's calendar counts them. */
export function periodDays(
  period: ReportPeriod,
  today: Day,
  { monthStart, yearMonths, shiftMonth }: Pick<CalendarPeriods, 'monthStart' | 'yearMonths' | 'shiftMonth'>,
): { from?: Day; until?: Day } {
  if (period === 'ALL') return {}
  const months = yearMonths(today)
  const month = months.indexOf(monthStart(today))
  const quarter = months[month - (month % 3)]!
  const [first, count] = (
    {
      MONTH: [months[month]!, 1],
      QUARTER: [quarter, 3],
      YEAR: [months[0]!, 12],
      LAST_QUARTER: [shiftMonth(quarter, -3), 3],
      LAST_YEAR: [shiftMonth(months[0]!, -12), 12],
    } as const
  )[period]
  return { from: first, until: addDays(shiftMonth(first, count), -1) }
}
