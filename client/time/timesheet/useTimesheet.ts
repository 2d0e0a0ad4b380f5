import { useReport } from '#client/planning/shared/useReport.ts'
import { getTimesheet, getTimesheetEntries } from '#client/time/data.ts'
import type { Timesheet, TimesheetEntries, TimesheetSearch } from '#common/time/timesheet.ts'

/** The sums of a period, and its tasks, for as long as somebody looks at them. */
export const useTimesheet = (workspaceId: string, search: TimesheetSearch & { isUnpaid?: boolean }) =>
  useReport<Timesheet>(JSON.stringify([workspaceId, search]), {
    read: offset => getTimesheet({ ...search, offset }),
    count: ({ tasks }) => tasks.length,
    join: (before, next) => ({ ...next, tasks: [...before.tasks, ...next.tasks] }),
  })

interface Entries extends TimesheetEntries {
  /** One more than there are in sight, if there are more at all. */
  total: number
}

/** Its single entries. */
export const useTimesheetEntries = (workspaceId: string, search: TimesheetSearch) =>
  useReport<Entries>(JSON.stringify([workspaceId, search, 'entries']), {
    async read(_, before) {
      const answer = await getTimesheetEntries({ ...search, after: before?.next ?? undefined })
      return { ...answer, total: (before?.entries.length ?? 0) + answer.entries.length + (answer.next ? 1 : 0) }
    },
    count: ({ entries }) => entries.length,
    join: (before, next) => ({ ...next, entries: [...before.entries, ...next.entries] }),
  })
