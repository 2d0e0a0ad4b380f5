import type { RecordOf } from '#common/core/records.ts'

export const bugReportStatuses = ['open', 'reviewing', 'resolved', 'ignored'] as const
export type BugReportStatus = (typeof bugReportStatuses)[number]

/** What is long of a report, and only read by whoever opens it. */
type Details = 'stack' | 'componentStack' | 'extra'

/** A crash report as operators see it in their list. */
export type BugReportRow = Omit<RecordOf<'BugReport'>, Details> & { receivedAt: string }
export type BugReportRecord = BugReportRow & Pick<RecordOf<'BugReport'>, Details>
