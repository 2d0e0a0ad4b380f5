import type { textIn } from '#client/documents/drives/copy.ts'
import type { DriveProblem } from '#common/documents/drives/records.ts'

type Words = Parameters<ReturnType<typeof textIn>>[0]

/** What is wrong with a drive or an import, for whoever can mend it. */
export const driveProblems: Record<DriveProblem, Words> = {
  DOCUMENT_SOURCE_RECONNECT: 'Reconnect this account',
  DOCUMENT_SOURCE_ACCESS_DENIED: 'Source access is restricted',
  DOCUMENT_SOURCE_TOO_LARGE: 'This source exceeds the supported indexing limit',
  DOCUMENT_SOURCE_UNAVAILABLE: 'Source refresh failed; retry is scheduled',
  DOCUMENT_IMPORT_ACCESS: 'Import paused. Check source and destination access, then resume.',
  DOCUMENT_IMPORT_FAILED: 'The folder could not be added. Try to resume.',
}
