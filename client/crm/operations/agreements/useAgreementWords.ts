import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/agreements/copy.ts'
import type { CoverageReason } from '#common/crm/operations/agreements/coverage.ts'
import type { CoverageState, ServiceOperation } from '#common/crm/operations/agreements/records.ts'

/** How people call what is kept of service accounts in codes. */
export function useAgreementWords() {
  const t = useText()
  const { instant } = useCrmFormatters()
  const coverage: Record<CoverageReason, string> = {
    ELIGIBLE: t('Eligible'),
    NO_AGREEMENT: t('No published agreement'),
    OUTSIDE_VALIDITY: t('Outside validity dates'),
    SUSPENDED: t('Suspended'),
    REVOKED: t('Revoked'),
    ARCHIVED: t('Archived'),
    SOURCE_ARCHIVED: t('Original source archived'),
  }
  const states: Record<CoverageState, string> = {
    ACTIVE: t('In force'),
    SUSPENDED: t('Suspended'),
    REVOKED: t('Revoked'),
  }
  const operations: Record<ServiceOperation, string> = {
    CREATE: t('Service account added'),
    PUBLISH: t('Agreement published'),
    LIFECYCLE: t('Coverage changed'),
    ACCESS: t('Access changed'),
  }
  return {
    coverage,
    states,
    operations,
    /** By the clocks of the place for which it was agreed. */
    validity: (from: string, until: string, timeZone: string) =>
      [from, until].map(at => instant(at, { dateStyle: 'medium', timeStyle: 'short', timeZone })).join(' – '),
  }
}
