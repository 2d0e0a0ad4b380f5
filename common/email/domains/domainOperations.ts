import type { RecordOf } from '#common/core/records.ts'
import type { DomainOperation } from '#common/email/domains/records.ts'

/** What can be done with a domain as it is now. */
export function domainOperations({
  state,
  ownership,
  activatedAt,
}: Pick<RecordOf<'HostedDomain'>, 'state' | 'ownership' | 'activatedAt'>): DomainOperation[] {
  if (state === 'RELEASED') return []
  if (state === 'SUSPENDED') return ['DOMAIN_RESUME', 'DOMAIN_REVOKE']
  if (activatedAt) return ['DOMAIN_SUSPEND', 'DOMAIN_REVOKE']
  return ownership === 'VERIFIED' ? ['DOMAIN_ACTIVATE', 'DOMAIN_REVOKE'] : ['DOMAIN_REVOKE']
}
