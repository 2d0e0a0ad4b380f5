import { expect, test } from 'vitest'
import { periodDays, type ReportPeriod } from '#client/crm/reports/periodDays.ts'
import { createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'

const kits = { gregorian: createCalendarPeriods('en', 'gregorian'), jalali: createCalendarPeriods('fa', 'jalali') }

test.for<[keyof typeof kits, ReportPeriod, string, string]>([
  ['gregorian', 'MONTH', '2026-02-01', '2026-02-28'],
  ['gregorian', 'QUARTER', '2026-01-01', '2026-03-31'],
  ['gregorian', 'LAST_QUARTER', '2025-10-01', '2025-12-31'],
  ['gregorian', 'LAST_YEAR', '2025-01-01', '2025-12-31'],
  ['jalali', 'QUARTER', '2025-12-22', '2026-03-20'],
  ['jalali', 'YEAR', '2025-03-21', '2026-03-20'],
])('in February 2026 of the %s calendar, %s begins on %s and ends on %s', ([calendar, period, from, until]) => {
  expect(periodDays(period, '2026-02-10', kits[calendar])).toEqual({ from, until })
})
