import { z } from 'zod'
import { type BugReportRecord, type BugReportRow, bugReportStatuses } from '#common/platform/bugReports.ts'
import { logOperation, operator } from '#server/console/shared/operators.ts'
import { anyone } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { keepBugReport, namedUser, reportFields } from '#server/platform/bugReports.ts'

/** So many of the latest are worth a look. */
const MOST_LISTED = 1000

const withArrival = <Report extends { created_date: string }>(report: Report) => ({
  ...report,
  receivedAt: report.created_date,
})

/** Takes in what browsers tell of crashes, and shows it to those who run the platform. */
export function serveBugReports(f: Registry<Record<never, never>>) {
  const status = z.enum(bugReportStatuses)
  f.record('BugReport', {
    fields: {
      ...reportFields,
      status,
      ipAddress: z.string(),
      userId: z.string(),
      userEmail: z.string(),
      userRole: z.string(),
      userStatus: z.string(),
      isUserProven: z.boolean(),
      fingerprint: z.string(),
    },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    opensNoFiles: true,
    projections: { row: { without: ['stack', 'componentStack', 'extra'] } },
  })

  // Also from people who are not signed in, and from pages whose session has failed.
  f.path(
    'POST /bug-reports',
    {
      input: { ...reportFields, user: namedUser },
      access: anyone({ most: 30, ofAll: 3000 }),
      changes: true,
      mostMegabytes: 0.25,
    },
    keepBugReport,
  )

  const access = operator(f.settings, 'bugs')
  const report_id = z.string()

  f.path(
    'GET /platform-admin/bug-reports',
    { input: {}, access, changes: false },
    async (_, c): Promise<BugReportRow[]> =>
      (await c.systemIn(PLATFORM).list('BugReport', { projection: 'row', limit: MOST_LISTED })).map(withArrival),
  )

  f.path(
    'GET /platform-admin/bug-reports/:report_id',
    { input: { report_id }, access, changes: false },
    async ({ report_id }, c): Promise<BugReportRecord> =>
      withArrival(await c.systemIn(PLATFORM).get('BugReport', report_id)),
  )

  f.path(
    'PATCH /platform-admin/bug-reports/:report_id/status',
    { input: { report_id, status, note: z.string().max(5000).default('') }, access, changes: true },
    async ({ report_id, status, note }, c): Promise<BugReportRecord> => {
      const report = await c.systemIn(PLATFORM).update('BugReport', report_id, { status })
      await logOperation(c, {
        action: 'bug_report.updated',
        summary: 'Worked on a crash report',
        target: { type: 'BugReport', id: report_id, name: report.errorName },
        changes: { status, ...(note && { note }) },
      })
      return withArrival(report)
    },
  )
}
