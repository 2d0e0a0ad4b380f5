import { downloadBlob } from '#client/core/files/downloads.ts'
import { getTimesheetEntries } from '#client/time/data.ts'
import { textIn } from '#client/time/timesheet/copy.ts'
import type { WorkedTaskNames } from '#client/time/timesheet/useWorkedTasks.ts'
import { formatTrackedDuration } from '#common/core/text/durations.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { BYTE_ORDER_MARK, toCsvText } from '#common/core/toCsvText.ts'
import type { TimesheetEntry, TimesheetSearch } from '#common/time/timesheet.ts'

/** The server gives so many at once. */
const PAGE = 2000

interface Names extends WorkedTaskNames {
  personOf: (email: string) => string
}

/** The entries as a table, each in a line of its own. */
export function timesheetCsv(entries: readonly TimesheetEntry[], timeZone: string, { personOf, ...names }: Names) {
  const t = textIn()
  const head = [
    t('Date'),
    t('Member'),
    t('Task'),
    t('Space'),
    t('List'),
    t('Duration'),
    t('Billable'),
    t('Payout'),
    t('Note'),
  ]
  const rows = entries.map(({ start_at, user_email, task, duration_seconds, is_billable, payout, note }) => {
    const { day, time } = clockIn(timeZone, new Date(start_at))
    return [
      `${day} ${time}`,
      personOf(user_email),
      names.titleOf(task),
      names.spaceOf(task),
      names.listOf(task),
      formatTrackedDuration(duration_seconds),
      t(is_billable ? 'Yes' : 'No'),
      payout && Number(payout.amount) ? payout.amount : '',
      (note ?? '').replace(/\r?\n/g, ' '),
    ]
  })
  return toCsvText([head, ...rows])
}

/** Saves all time of a period for a spreadsheet, not only what is in sight. */
export async function exportTimesheetCsv(search: TimesheetSearch, names: Names) {
  const entries: TimesheetEntry[] = []
  let after: string | undefined
  do {
    const page = await getTimesheetEntries({ ...search, after, limit: PAGE })
    entries.push(...page.entries)
    after = page.next ?? undefined
  } while (after)
  const text = BYTE_ORDER_MARK + timesheetCsv(entries, search.timeZone, names)
  await downloadBlob(new Blob([text], { type: 'text/csv;charset=utf-8;' }), `timesheet-${search.from}-${search.to}.csv`)
}
