import type { RecordOf } from '#common/core/records.ts'

type Version = RecordOf<'CrmQuoteVersion'>

/** Whether a customer could read it. Older versions say only in the last two ways that they were issued. */
export const wasIssued = ({ issued_at, registration, outcome }: Version) =>
  !!issued_at || registration?.state === 'ISSUED' || !!outcome

/** How a version stands: the quotation itself says it only of the newest. */
export function statusOfVersion(version: Version, { quote_version, status }: RecordOf<'CrmRecord'>) {
  if (version.version === quote_version) return status
  if (version.registration?.state === 'VOID') return 'VOIDED'
  return version.outcome?.status ?? (wasIssued(version) ? 'ISSUED' : 'DRAFT')
}
