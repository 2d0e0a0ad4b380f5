/*
 * Holds the rules that the bug report list and dialog share: the statuses to filter by, the
 * browser's name, the search and the badge colours.
 */
import { mentions } from '#common/core/words.ts'
import type { BugReportRow, BugReportStatus } from '#common/platform/bugReports.ts'

export const BUG_REPORT_STATUS_FILTERS = ['all', 'open', 'reviewing', 'resolved', 'ignored'] as const
export type BugReportFilter = (typeof BUG_REPORT_STATUS_FILTERS)[number]

/** Browsers also name those that they want to be taken for, so the order decides. */
const browsers = [
  ['Edg/', 'Edge'],
  ['Chrome/', 'Chrome'],
  ['Firefox/', 'Firefox'],
  ['Safari/', 'Safari'],
] as const

/**
 * An agent with both Edg/ and Chrome/ is Edge, as the first mark found wins; without a mark, its
 * first 36 characters serve.
 */
export const bugReportBrowserName = (userAgent: string) =>
  browsers.find(([mark]) => userAgent.includes(mark))?.[1] ?? userAgent.slice(0, 36)

const searched = ['userEmail', 'page', 'errorMessage', 'ipAddress', 'userAgent', 'source'] as const

/**
 * Both the status and the text must fit.
 */
export const filterBugReports = (reports: readonly BugReportRow[], filter: BugReportFilter, text: string) =>
  reports.filter(
    report =>
      (filter === 'all' || filter === report.status) &&
      mentions(
        searched.map(field => report[field]),
        text,
      ),
  )

export const statusTones = {
  open: 'danger',
  reviewing: 'warning',
  resolved: 'success',
  ignored: 'neutral',
} as const satisfies Record<BugReportStatus, string>
