import type { BugReportStatus } from '#common/platform/bugReports.ts'
import type { CrashReport } from '#common/platform/crashReport.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** A crash report that has arrived. It lies in no workspace of people: only operators of the platform read it. */
    BugReport: Omit<CrashReport, 'severity' | 'user'> & {
      status: BugReportStatus
      ipAddress: string
      userId: string
      userEmail: string
      userRole: string
      userStatus: string
      /** False: the report came without a session, and anybody could have named this person. */
      isUserProven: boolean
      /** The same for reports of the same error. */
      fingerprint: string
    }
  }
}
