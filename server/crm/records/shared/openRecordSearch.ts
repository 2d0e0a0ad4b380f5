import { createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { calendarOfWorkspace, normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import type { SearchOf } from '#common/core/search.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { closingDays } from '#common/crm/records/list/closingDays.ts'
import { type RecordFilters, searchForRecords } from '#common/crm/records/list/recordFilters.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** Finds records as a list with these filters shows them to the caller. Weeks and months are those of the workspace. */
export async function openRecordSearch(c: Reading, timeZone: string) {
  const [stored] = await c.asSystem.list('WorkspaceSchedule', { sort: '-updated_date', limit: 1 })
  const calendar = calendarOfWorkspace(stored?.default_calendar, normalizeWorkspaceSchedule(stored, timeZone))
  const periods = createCalendarPeriods('en', calendar)
  const today = clockIn(timeZone, new Date()).day
  return (kind: CrmRecordKind, filters: RecordFilters): SearchOf<'CrmRecord'> => {
    const days = closingDays(filters.closing, today, periods)
    const { search, chosen } = searchForRecords({ kind, filters, days }, c.caller.email)
    return { ...search, where: [...search.where, ...chosen] }
  }
}
