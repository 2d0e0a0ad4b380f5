/*
 * Gives the list and the dialog the same translated statuses, times and browser names, with one
 * word for what is unknown.
 */
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/platform/copy.ts'
import { bugReportBrowserName, type BugReportFilter } from '#client/platform/reports/bugReports.ts'
import type { BugReportRow } from '#common/platform/bugReports.ts'

/** What the list and an open report say in the same words. */
export function useBugReportTexts() {
  const t = useText()
  const { formatDate } = useDates()
  const statuses: Record<BugReportFilter, string> = {
    all: t('All'),
    open: t('Open'),
    reviewing: t('In review'),
    resolved: t('Resolved'),
    ignored: t('Ignored'),
  }
  return {
    statuses,
    // A time that formats to nothing, such as a missing one, becomes Unknown.
    formatBugReportTime: (time?: string) =>
      formatDate(time, { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' }) || t('Unknown'),
    // An empty user agent has an empty name, so it falls through to Unknown.
    browser: ({ userAgent }: BugReportRow) => bugReportBrowserName(userAgent) || t('Unknown'),
  }
}
