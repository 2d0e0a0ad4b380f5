import type { Absence } from '#common/attendance/leave/functions.ts'
import type { DateValue } from '#common/core/text/dates.ts'

/** Until when somebody is away: their last day, which ends where they are, or a time by the clock of whoever reads. */
export const leaveEnd = (
  { leave_type, time_zone: timeZone, end_date }: Pick<Absence, 'leave_type' | 'time_zone' | 'end_date'>,
  formatDate: (value: DateValue, options: Intl.DateTimeFormatOptions) => string,
) =>
  leave_type === 'DAILY'
    ? formatDate(Date.parse(end_date) - 1, { month: 'short', day: 'numeric', timeZone })
    : formatDate(end_date, { hour: 'numeric', minute: '2-digit' })
